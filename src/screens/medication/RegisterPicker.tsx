import { Anchor } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import { runInAction } from 'mobx'
import { errorLines } from '../../common/errors'
import { t } from '../../common/texts'
import { Medication, MedicationCollection } from '../../model/medicine/Medication'
import type { Medicine } from '../../model/medicine/Medicine'
import { getNameWithStrength } from '../../ui/medicine'
import { AlertArea } from '../../ui/AlertArea'
import type { Form } from '../../ui/form'
import { Loadable } from '../../ui/Loadable'
import { DropDownPicker } from '../../ui/select'
import { useLoaded } from '../../ui/useLoaded'

interface RegisterPickerProps {
  form: Form<Medicine>
  /** Says whether an entry is loading. Until it has loaded, the form still holds the previous one. */
  onLoading: (isLoading: boolean) => void
}

/** Chooses the register entry from which a new medicine is made. */
export const RegisterPicker = observer(function RegisterPicker({ form, onLoading }: RegisterPickerProps) {
  const register = useLoaded('register', () => new MedicationCollection().fetch())
  const [chosen, setChosen] = useState<number | null>(null)
  const [failure, setFailure] = useState<string[]>([])
  const latest = useRef<number | null>(null)

  async function choose(id: number | null) {
    if (id === null) return
    latest.current = id
    setChosen(id)
    setFailure([])
    onLoading(true)
    let reasons: string[] = []
    try {
      const entry = await new Medication({ id }).fetch()
      if (latest.current !== id) return
      runInAction(() => {
        form.set('medicationId', id)
        form.set('medicationVersionId', entry.getVersion())
        form.set('strength', entry.getStrength())
        form.set('name', entry.getName())
      })
    } catch (error) {
      const entry = register.data?.get(id)
      const name = entry && getNameWithStrength(entry.getName(), entry.getStrength())
      reasons = errorLines(error).map((reason) => `${name}: ${reason}`)
    }
    if (latest.current !== id) return
    setChosen(null)
    setFailure(reasons)
    onLoading(false)
  }

  const addNew = <Anchor href="#settings/medication">{t('clients.medicines.no medicines found')}</Anchor>
  const { value, onChange, ...field } = form.field('medicationId')
  const error = form.problems.name
  return (
    <Loadable of={register}>
      {(entries) => (
        <>
          <DropDownPicker
            {...field}
            data-path="name"
            error={error}
            label={`${t('clients.medicines.medicine')} *`}
            autoFocus
            data-autofocus
            collection={entries.filter((entry) => entry.getStatus() === 'ACTIVE')}
            optionFormatter={(entry) => getNameWithStrength(entry.getName(), entry.getStrength())}
            nothingFoundMessage={addNew}
            loading={chosen !== null}
            value={chosen ?? value}
            onChange={(id) => void choose(id)}
          />
          <AlertArea>{failure}</AlertArea>
        </>
      )}
    </Loadable>
  )
})
