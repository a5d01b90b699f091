import { observer } from 'mobx-react-lite'
import { ELanguageFI } from '../../../common/constants'
import { localizedName } from '../../../common/localizedName'
import { language } from '../../../common/texts'
import type { NamedEntryRecord } from '../../../model/client/ClientRecord'
import { TagsField } from '../../../ui/TagsField'

interface NamedEntriesProps {
  label: string
  value: readonly NamedEntryRecord[]
  onChange: (entries: NamedEntryRecord[]) => void
}

const nameOf = ({ nameFI, nameEN }: NamedEntryRecord) => localizedName(nameFI, nameEN) ?? ''

function makeEntry(name: string): NamedEntryRecord {
  const isFinnish = language() === ELanguageFI
  return { id: null, nameFI: isFinnish ? name : '', nameEN: isFinnish ? '' : name, customEntry: true }
}

/** Allergies, aids and the like, typed one by one. */
export const NamedEntries = observer(function NamedEntries({ label, value, onChange }: NamedEntriesProps) {
  return (
    <TagsField
      label={label}
      value={value.map(nameOf)}
      onChange={(names) =>
        onChange(names.map((name) => value.find((one) => nameOf(one) === name) ?? makeEntry(name)))
      }
    />
  )
})
