import { Paper, Switch, Text, TextInput, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { wholeNumber } from '../../common/properties'
import { holdsWords } from '../../common/search'
import { t } from '../../common/texts'
import { focusField, FormPage, type Form } from '../../ui/form'
import { Empty, Loadable } from '../../ui/Loadable'
import { NumberField } from '../../ui/numbers'
import { PasswordField } from '../../ui/PasswordField'
import { SearchField } from '../../ui/SearchField'
import { showSuccess } from '../../ui/toasts'
import { useLoaded } from '../../ui/useLoaded'
import classes from './administration.module.css'
import { isOn, propertyGroups, type Property } from './propertyGroups'
import { openProperties, type PropertyValues } from './PropertyValues'

declare module '../../common/screenProps' {
  interface ScreenProps {
    systemSettings: NoProps
  }
}

/** The switches, numbers and texts that adapt the system to this organisation. */
const SystemSettings = observer(function SystemSettings() {
  const form = useLoaded('properties', openProperties)
  return <Loadable of={form}>{(opened) => <Properties form={opened} />}</Loadable>
})

const Properties = observer(function Properties({ form }: { form: Form<PropertyValues> }) {
  const [search, setSearch] = useState('')
  const isFound = holdsWords(search)
  const groups = propertyGroups
    .map(({ title, properties }) => ({
      title,
      properties: properties.filter(({ name }) => isFound(`${name} ${t(`properties.${name}`)}`)),
    }))
    .filter(({ properties }) => properties.length > 0)

  async function save() {
    const isSaved = await form.save()
    const [inTheWay] = [...Object.keys(form.problems), ...form.conflicts.keys()]
    if (!isSaved && inTheWay) {
      // The search may have hidden the field.
      setSearch('')
      focusField(inTheWay)
    }
    return isSaved
  }

  return (
    <FormPage form={form} onSave={save} onSaved={() => showSuccess(t('general.save successful'))}>
      <div className={classes.page}>
        <Paper>
          <header className={classes.head}>
            <Title order={1} size="h2">
              {t('nav.systemsettings')}
            </Title>
            <SearchField label={t('settings.system.find')} value={search} onChange={setSearch} />
          </header>
          <Text size="sm" px="lg" pb="md">
            {t('settings.system.next sign-in')}
          </Text>
          {!groups.length && <Empty>{t('clients.no results')}</Empty>}
          {groups.map(({ title, properties }) => (
            <section key={title} className={classes.group}>
              <Title order={2} size="h3">
                {t(title)}
              </Title>
              {properties.map((property) => (
                <PropertyRow key={property.name} form={form} property={property} />
              ))}
            </section>
          ))}
        </Paper>
      </div>
    </FormPage>
  )
})

interface PropertyRowProps {
  form: Form<PropertyValues>
  property: Property
}

const PropertyRow = observer(function PropertyRow({ form, property }: PropertyRowProps) {
  const { name, kind, unit, otherwise } = property
  const id = `property-${name}`
  return (
    <div className={classes.property}>
      <label htmlFor={id}>
        <span>{t(`properties.${name}`)}</span>
        <span className={classes.code}>{name}</span>
      </label>
      <Control id={id} form={form} name={name} kind={kind} unit={unit} otherwise={otherwise} />
    </div>
  )
})

const Control = observer(function Control({
  id,
  form,
  name,
  kind,
  unit,
  otherwise,
}: Property & { id: string; form: Form<PropertyValues> }) {
  const value = form.get(name) ?? ''
  // The text beside the field is already its label.
  const { labelProps, ...field } = form.text(name)
  const changed = labelProps && { 'data-changed': true }
  switch (kind) {
    case 'switch':
    case 'notFalse':
    case 'anyText': {
      const off = kind === 'anyText' ? '' : 'false'
      const checked = isOn(kind, value)
      return (
        <Switch
          id={id}
          data-path={name}
          {...changed}
          checked={checked}
          onChange={({ currentTarget }) => form.set(name, currentTarget.checked ? 'true' : off)}
        />
      )
    }
    case 'number':
      return (
        <NumberField
          id={id}
          data-path={name}
          {...changed}
          min={0}
          value={wholeNumber(value)}
          placeholder={otherwise}
          unit={unit && t(`settings.system.unit ${unit}`)}
          onChange={(number) => form.set(name, number === null ? '' : String(number))}
        />
      )
    case 'secret':
      return <PasswordField id={id} {...field} autoComplete="new-password" />
    case 'text':
      return <TextInput id={id} {...field} autoComplete="off" />
  }
})

export default SystemSettings
