import { PillsInput, TextInput, type PillsInputProps, type TextInputProps } from '@mantine/core'
import type { Ref } from 'react'

/** The list opens below the whole field, so that it doesn't cover the reason why a text can't be used. */
interface Target {
  fieldRef?: Ref<HTMLDivElement>
}

export const TextTarget = ({ fieldRef, ...input }: TextInputProps & Target) => (
  <TextInput {...input} wrapperProps={{ ref: fieldRef }} />
)

export const PillsTarget = ({ fieldRef, ...input }: PillsInputProps & Target) => (
  <PillsInput {...input} wrapperProps={{ ref: fieldRef }} />
)
