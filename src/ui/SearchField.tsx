import { TextInput, type TextInputProps } from '@mantine/core'
import { IconSearch } from '@tabler/icons-react'

interface SearchFieldProps extends Omit<TextInputProps, 'label' | 'onChange'> {
  /** Says what can be found. It also shows in the empty field. */
  label: string
  value: string
  onChange: (typed: string) => void
}

/** Filters the list below it as the user types. */
export function SearchField({ label, onChange, ...field }: SearchFieldProps) {
  return (
    <TextInput
      type="search"
      aria-label={label}
      placeholder={label}
      leftSection={<IconSearch size={18} />}
      {...field}
      onChange={({ currentTarget }) => onChange(currentTarget.value)}
    />
  )
}
