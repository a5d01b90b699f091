import { Checkbox, Input, Textarea, TextInput } from '@mantine/core'
import type { ReactNode } from 'react'
import type { Model } from '../../../model/Model'
import { DateField } from '../../dates'
import { NumberField } from '../../numbers'
import { DropDownPicker, TokenPicker } from '../../select'
import type { Form } from '../Form'
import type { FieldOf, Id, Kind, Option } from './fields'
import { SecretField } from './SecretField'

type Draw<K extends Kind> = (form: Form<Model<any>>, field: FieldOf<any, K> & { path: string }) => ReactNode

const nameIn = (options: readonly Option[]) => (id: unknown) =>
  options.find((option) => option.id === id)?.name ?? ''
const removedOf = (options: readonly Option[]) =>
  options.filter(({ isRemoved }) => isRemoved).map(({ id }) => id)

/** How each kind of field is drawn. */
export const kinds: { [K in Kind]: Draw<K> } = {
  text: (form, { path, label, maxLength, autoComplete = 'off', tidy }) => {
    const { onBlur, ...field } = form.text(path)
    const leave = () => {
      if (tidy && field.value && form.isChanged(path)) form.set(path, tidy(field.value))
      onBlur()
    }
    return (
      <TextInput {...field} onBlur={leave} label={label} maxLength={maxLength} autoComplete={autoComplete} />
    )
  },
  lines: (form, { path, label }) => (
    <Textarea {...form.text(path)} label={label} autosize minRows={2} maxRows={12} />
  ),
  secret: (form, { path, ...field }) => <SecretField form={form} path={path} {...field} />,
  number: (form, { path, label, unit, decimals = 0, scale = 1 }) => {
    const { value, onChange, ...field } = form.field(path)
    return (
      <NumberField
        {...field}
        value={value == null ? null : value / scale}
        onChange={(shown) => onChange(shown === null ? null : Math.round(shown * scale * 1000) / 1000)}
        label={label}
        unit={unit}
        decimals={decimals}
      />
    )
  },
  day: (form, { path, label }) => (
    <DateField {...form.day(path)} label={label} isBirthday={path === 'dateOfBirth'} />
  ),
  tick: (form, { path, label }) => <Checkbox {...form.tick(path)} label={label} />,
  choice: (form, { path, label, options, isOptional }) => (
    <DropDownPicker
      {...form.field(path, { show: nameIn(options) })}
      label={label}
      collection={options}
      optionFormatter={({ name }) => name}
      toFilterIds={removedOf(options)}
      clearable={isOptional}
    />
  ),
  reference: (form, { path, label, options }) => {
    const { value, onChange, ...field } = form.field(path, {
      show: (theirs) => nameIn(options)((theirs as { id?: number } | null)?.id),
    })
    return (
      <DropDownPicker
        {...field}
        value={(value as { id: number } | null)?.id ?? null}
        onChange={(id) => {
          const option = options.find((one) => one.id === id)
          // In the form that the back end uses, so that choosing the original option again counts as no change.
          onChange(option ? { id, removed: option.isRemoved ?? false } : null)
        }}
        label={label}
        collection={options}
        optionFormatter={({ name }) => name}
        toFilterIds={removedOf(options)}
        clearable
      />
    )
  },
  several: (form, { path, label, options, ifNone }) => {
    const { value, onChange, ...field } = form.field(path, {
      show: (theirs) => (theirs as unknown[]).map(nameIn(options)).join(', '),
    })
    const ids = (value ?? []) as Id[]
    return (
      <TokenPicker<Id>
        {...field}
        value={ids}
        onChange={onChange}
        label={label}
        description={field.description ?? (!ids.length && options.length > 0 && ifNone)}
        inputWrapperOrder={['label', 'input', 'description', 'error']}
        choices={options
          .filter(({ id, isRemoved }) => !isRemoved || ids.includes(id))
          .map(({ id, name }) => ({ value: id, label: name }))}
      />
    )
  },
  own: (form, { path, label, draw, show }) => (
    <Input.Wrapper {...form.wrapper(path, { show })} label={label} labelElement="div">
      {draw()}
    </Input.Wrapper>
  ),
}
