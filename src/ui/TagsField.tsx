import { TagsInput } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../common/texts'
import { isSameTag, withoutBlanks } from './tags'

interface TagsFieldProps {
  label: string
  value: readonly string[]
  onChange: (tags: string[]) => void
}

/** Short texts, typed one at a time or separated by commas. */
export const TagsField = observer(function TagsField({ label, value, onChange }: TagsFieldProps) {
  return (
    <TagsInput
      aria-label={label}
      placeholder={value.length ? undefined : t('people.client.type and press enter')}
      acceptValueOnBlur
      onKeyDown={(event) => {
        // Holding the key deletes only the typed text.
        if (event.key === 'Backspace' && event.repeat && !event.currentTarget.value) event.preventDefault()
      }}
      isDuplicate={(typed, tags) => tags.some((tag) => isSameTag(tag, typed))}
      value={[...value]}
      onChange={(tags) => onChange(withoutBlanks(tags, value))}
    />
  )
})
