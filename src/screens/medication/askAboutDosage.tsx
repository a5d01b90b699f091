import { Button, Text } from '@mantine/core'
import { t } from '../../common/texts'
import type { Medicine } from '../../model/medicine/Medicine'
import { medicineSlots, type MedicineRecord } from '../../model/medicine/MedicineRecord'
import { getSlotLabels } from '../../model/medicine/slotLabels'
import { ask, askWith, Dialog } from '../../ui/dialog'
import type { Form } from '../../ui/form'
import { getRepetition } from '../../ui/medicine'

/** Finds what carers could misread: new counts beside an old text, or no dose at all. */
export function getDoubt(before: MedicineRecord, after: MedicineRecord): 'old text' | 'no dose' | null {
  if (after.dosageInstructions) {
    const hasNewCounts = medicineSlots.some((slot) => Number(before[slot]) !== Number(after[slot]))
    return hasNewCounts && before.dosageInstructions === after.dosageInstructions ? 'old text' : null
  }
  const isSaid = after.separateInstructions || after.additionalInfo || getRepetition(after, getSlotLabels())
  return isSaid || medicineSlots.some((slot) => Number(after[slot])) ? null : 'no dose'
}

/** Asks the user about a doubtful dosage. Returns whether the medicine can be saved. */
export async function askAboutDosage(form: Form<Medicine>) {
  const doubt = getDoubt(form.record.toJSON(), form.draft.toJSON())
  if (doubt === 'no dose')
    return ask({
      title: t('clients.medicines.save without dose'),
      text: t('clients.medicines.save without dose info'),
      action: t('functions.save'),
      cancel: 'functions.back',
    })
  if (!doubt) return true
  const answer = await askAboutText(form.get('dosageInstructions')!)
  if (answer === 'empty') form.set('dosageInstructions', null)
  return answer !== null
}

const askAboutText = (text: string) =>
  askWith<'keep' | 'empty'>('dosageText', (answer) => (
    <Dialog
      title={t('clients.medicines.text still right')}
      otherButtons={
        <Button variant="default" onClick={() => answer('keep')}>
          {t('clients.medicines.keep text')}
        </Button>
      }
      action={t('clients.medicines.empty text')}
      onAction={() => answer('empty')}
      onClose={() => answer(null)}
    >
      <Text>{t('clients.medicines.text still right info', { text })}</Text>
    </Dialog>
  ))
