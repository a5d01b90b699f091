import { Autocomplete, Group, Input, type InputWrapperProps } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useId, useState } from 'react'
import { t } from '../../../common/texts'
import { readMinutes } from './readMinutes'
import { startRange } from './visitTimes'

const choices = Array.from({ length: 9 }, (_, index) => String(index * 15))

interface VisitSlotFlexibilitySelectorViewProps extends Omit<InputWrapperProps, 'onChange'> {
  /** The start from which the minutes count. */
  start: number
  minutes: number
  onChange: (minutes: number) => void
}

/** How many minutes later a visit may begin: typed, or chosen from a list. */
export const VisitSlotFlexibilitySelectorView = observer(function VisitSlotFlexibilitySelectorView({
  start,
  minutes,
  onChange,
  ...wrapper
}: VisitSlotFlexibilitySelectorViewProps) {
  const id = useId()
  const [typed, setTyped] = useState<string | null>(null)
  const labelOf = (count: number) =>
    count > 0 ? `(${t('form.schedule.starts')} ${startRange(start, count)})` : ''

  function take(text: string) {
    setTyped(null)
    onChange(readMinutes(text))
  }

  return (
    <Input.Wrapper id={id} {...wrapper}>
      <Group gap="sm">
        <Autocomplete
          id={id}
          w={92}
          inputMode="numeric"
          comboboxProps={{ width: 260, position: 'bottom-start' }}
          maxDropdownHeight={320}
          data={choices}
          filter={({ options }) => options}
          renderOption={({ option: { value } }) =>
            `${value} ${t('units.minutes short')} ${labelOf(Number(value))}`
          }
          value={typed ?? String(minutes)}
          onChange={(text) => setTyped(text.replace(/[^\d.,:]/g, ''))}
          onOptionSubmit={take}
          onBlur={() => typed !== null && take(typed)}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return
            event.preventDefault()
            if (typed !== null) take(typed)
          }}
        />
        {t('units.minutes short')} {labelOf(minutes)}
      </Group>
    </Input.Wrapper>
  )
})
