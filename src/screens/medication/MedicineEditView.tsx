import { Button, Checkbox, Input, SegmentedControl, Text, TextInput } from '@mantine/core'
import { IconPencil, IconTrash } from '@tabler/icons-react'
import { runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { getDateString, getDayFromUTC } from '../../common/dates'
import { t } from '../../common/texts'
import type { FileCollection } from '../../model/file/FileCollection'
import { getCount, hasWeeklyDoses } from '../../model/medicine/countOn'
import { getDayText, type Medicine, type MedicineCollection } from '../../model/medicine/Medicine'
import { medicineSlots } from '../../model/medicine/MedicineRecord'
import { getSlotLabels } from '../../model/medicine/slotLabels'
import { AlertArea } from '../../ui/AlertArea'
import { DateField } from '../../ui/dates'
import { ask, Dialog } from '../../ui/dialog'
import { FileAttachments, WaitingFiles } from '../../ui/files'
import type { Form } from '../../ui/form'
import { Loadable } from '../../ui/Loadable'
import { DoseField, getCountText, getNameWithStrength, getRepetition } from '../../ui/medicine'
import { LimitedTextarea } from '../../ui/TextCounter'
import { showSuccess } from '../../ui/toasts'
import type { Loaded } from '../../ui/useLoaded'
import { askAboutDosage } from './askAboutDosage'
import { GoneError, longest, openForm } from './medicineForm'
import classes from './MedicineEditView.module.css'
import { RegisterInfo } from './RegisterInfo'
import { RegisterPicker } from './RegisterPicker'

interface MedicineEditViewProps {
  /** A medicine from the list, or a new one with the id of its client. */
  medicine: Medicine
  medicines: MedicineCollection
  /** All files attached to the client's medicines. */
  files: Loaded<FileCollection>
  /** Called when the back end has accepted a change. */
  onChanged: () => void
  onClose: () => void
}

/** Adds a medicine for a client, or changes one. */
export const MedicineEditView = observer(function MedicineEditView({
  medicine,
  medicines,
  files,
  onChanged,
  onClose,
}: MedicineEditViewProps) {
  const [isNew] = useState(medicine.isNew())
  const [form] = useState(() => openForm(medicine, medicines.options.clientId))
  const [waiting] = useState(() => new WaitingFiles())
  const [isChoosing, setChoosing] = useState(false)
  const [failure, setFailure] = useState<string>()

  const [started, ended] = [form.get('started'), form.get('ended')]
  const isReversed = started !== null && ended !== null && started > ended
  const isSeparate = !!form.get('separateInstructions')
  const repetition = getRepetition(form.draft.attributes, getSlotLabels())
  const isWeekly = hasWeeklyDoses(form.draft.attributes)
  // An older medicine can have both, and the office must see here what carers read.
  const hasBoth = !!medicine.get('separateInstructions') && !!medicine.get('dosageInstructions')

  async function save() {
    setFailure(undefined)
    if (!form.draft.validate() && !(await askAboutDosage(form))) return false
    try {
      if (!(await form.save())) return false
    } catch (error) {
      if (!(error instanceof GoneError)) throw error
      setFailure(t('clients.medicines.medicine is gone'))
      return false
    }
    medicines.add(medicine)
    onChanged()
    try {
      if (files.data)
        await waiting.sendTo(files.data, { viewId: 'MedicineEditView', medicineId: medicine.id })
    } catch (error) {
      setFailure(t('clients.medicines.files not sent'))
      throw error
    }
    showSuccess(t('general.save successful'))
    return true
  }

  async function askToDelete() {
    const name = getNameWithStrength(medicine.getName(), medicine.getStrength())
    const isDeleted = await ask({
      title: t('clients.medicines.delete medicine', { name }),
      text: t('clients.medicines.delete medicine info'),
      action: t('functions.delete'),
      isDangerous: true,
      onAction: () => medicine.destroy({ wait: true }),
    })
    if (!isDeleted) return
    onChanged()
    onClose()
    showSuccess(t('general.delete successful'))
  }

  function setSeparate(isNowSeparate: boolean) {
    runInAction(() => {
      form.set('separateInstructions', isNowSeparate)
      if (isNowSeparate) form.set('dosageInstructions', null)
    })
  }

  return (
    <Dialog
      title={t('clients.medicines.medicine')}
      size={720}
      form={form}
      action={t('functions.save')}
      isActionDisabled={isChoosing || isReversed}
      onAction={save}
      failure={failure}
      onClose={onClose}
      otherButtons={
        !isNew && (
          <Button
            variant="subtle"
            color="red"
            leftSection={<IconTrash size={18} />}
            disabled={form.isSaving}
            onClick={() => void askToDelete()}
          >
            {t('functions.delete')}
          </Button>
        )
      }
    >
      <div className={classes.fields}>
        <div className={classes.wide}>
          {isNew ? (
            <RegisterPicker form={form} onLoading={setChoosing} />
          ) : (
            <Text fw={650} size="lg">
              {getNameWithStrength(medicine.getName(), medicine.getStrength())}
            </Text>
          )}
          {(!isNew || form.get('medicationId') !== null) && <RegisterInfo medicine={form.draft} />}
        </div>

        <DateField label={t('clients.medicines.started')} {...dayOf(form, 'started')} />
        <DateField label={t('clients.medicines.ended')} {...dayOf(form, 'ended')} />
        {isReversed && (
          <div className={classes.wide}>
            <AlertArea kind="warning">{t('clients.medicines.start after end')}</AlertArea>
          </div>
        )}

        <Input.Wrapper
          className={classes.wide}
          label={t('clients.medicines.dosageInstructions')}
          {...form.wrapper('separateInstructions')}
        >
          <SegmentedControl
            display="flex"
            value={isSeparate ? 'separate' : 'typed'}
            onChange={(mode) => setSeparate(mode === 'separate')}
            data={[
              {
                value: 'typed',
                label: (
                  <span className={classes.mode}>
                    <IconPencil size={16} /> {t('clients.medicines.input dose')}
                  </span>
                ),
              },
              { value: 'separate', label: t('clients.medicines.separateInstructions') },
            ]}
          />
        </Input.Wrapper>
        {(!isSeparate || hasBoth || form.conflicts.has('dosageInstructions')) && (
          <TextInput
            className={classes.wide}
            aria-label={t('clients.medicines.dosageInstructions')}
            placeholder={t('clients.medicines.input dose placeholder')}
            {...form.text('dosageInstructions')}
          />
        )}

        {/* Shown with separate instructions too, because the doses still count. */}
        <fieldset className={`${classes.wide} ${classes.doses}`}>
          <legend>{t('clients.medicines.dose counts')}</legend>
          {/* Other systems can set how the dose repeats. */}
          {repetition && <strong className={classes.wide}>{repetition}</strong>}
          {isWeekly && <Text className={classes.wide}>{t('clients.medicines.weekly doses')}</Text>}
          {medicineSlots.map((slot) => (
            <DoseField
              key={slot}
              label={t(`clients.medicines.${slot}`)}
              {...form.field(slot, { show: (dose) => getCountText(dose as number) || '0' })}
              {...(isWeekly && { disabled: true, value: getCount(form.draft.attributes, slot) })}
            />
          ))}
        </fieldset>
        <Checkbox
          className={classes.wide}
          label={t('clients.medicines.optional')}
          {...form.tick('optional')}
        />
        <div className={classes.wide}>
          <LimitedTextarea
            label={t('form.additionalInfo')}
            placeholder={t('placeholders.enter text')}
            {...form.field('additionalInfo')}
            maxLength={longest.additionalInfo}
          />
        </div>
        <Input.Wrapper className={classes.wide} label={t('form.files.label')} labelElement="div">
          <Loadable of={files}>
            {(list) => (
              <FileAttachments
                files={list}
                place={{ viewId: 'MedicineEditView', medicineId: medicine.id }}
                waiting={isNew ? waiting : undefined}
              />
            )}
          </Loadable>
        </Input.Wrapper>
      </div>
    </Dialog>
  )
})

const showDay = (midnight: unknown) => (midnight ? getDateString(getDayFromUTC(midnight as number)) : '')

/** A field for a day that is stored as midnight UTC. An empty field means no day. */
function dayOf(form: Form<Medicine>, path: 'started' | 'ended') {
  const { value, onChange, ...field } = form.field(path, { show: showDay })
  return {
    ...field,
    value: getDayText(value),
    onChange: (day: string | null) => onChange(day === null ? null : Date.parse(day)),
  }
}
