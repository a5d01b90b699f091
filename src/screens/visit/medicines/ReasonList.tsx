import { Input, TextInput, UnstyledButton } from '@mantine/core'
import { IconCheck, IconSearch } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { holdsWords } from '../../../common/search'
import { t } from '../../../common/texts'
import type { MedicationAdministrationCodesCollection } from '../../../model/settings/medicationCodes'
import classes from './ReasonList.module.css'

interface ReasonListProps {
  reasons: MedicationAdministrationCodesCollection
  value: number | null
  onChange: (id: number) => void
}

/** All reasons are in sight: a tap chooses one, and nothing is covered or moved. */
export const ReasonList = observer(function ReasonList({ reasons, value, onChange }: ReasonListProps) {
  const [typed, setTyped] = useState('')
  const isFound = holdsWords(typed)
  const found = reasons.filter((reason) => reason.id === value || isFound(reason.getDescription()))
  const label = t('clients.medicines.administration.not given reason')
  return (
    <Input.Wrapper label={label} labelElement="div" required>
      {/* The list gets the first focus: a text field would bring up the keyboard. */}
      <div className={classes.list} role="radiogroup" aria-label={label} tabIndex={-1} data-autofocus>
        <TextInput
          variant="unstyled"
          leftSection={<IconSearch size={22} />}
          aria-label={t('clients.type in a search term')}
          placeholder={t('clients.type in a search term')}
          value={typed}
          onChange={(event) => setTyped(event.currentTarget.value)}
          // Enter would save the dialog.
          onKeyDown={(event) => event.key === 'Enter' && event.preventDefault()}
        />
        {found.map((reason) => (
          <UnstyledButton
            key={reason.id}
            className={classes.reason}
            role="radio"
            aria-checked={reason.id === value}
            onClick={() => onChange(reason.id!)}
          >
            {reason.getDescription()}
            {reason.id === value && <IconCheck size={26} stroke={3} />}
          </UnstyledButton>
        ))}
        {!found.length && (
          <div className={classes.reason}>
            {reasons.length
              ? t('selectpicker.no results found for').replace('{0}', () => `"${typed}"`)
              : t('settings.reason codes.none')}
          </div>
        )}
      </div>
    </Input.Wrapper>
  )
})
