import { compareCodes } from '../../common/compareTexts'
import { createCustom1Validators, getCustomFields } from '../../common/customFields'
import { tKey } from '../../common/texts'
import { vl } from '../../common/vl'
import { Nurse } from '../../model/user/Nurse'
import type { CustomValues } from '../../model/user/UserRecord'
import { Form } from '../../ui/form'

/** The organisation's custom fields that the phone shows, sorted by label. */
export const getProfileFields = () =>
  getCustomFields('nurseCustom1Model', 'mobile')
    .map((field) => ({
      ...field,
      parts: field.parts.map((part) => ({
        part,
        path: `custom1.${field.key}.${part}` as const,
        label: tKey(`custom1.${field.key}.${part}`),
      })),
    }))
    .filter(({ parts }) => parts.length > 0)
    .toSorted(({ parts: [one] }, { parts: [other] }) => compareCodes(one!.label, other!.label))

/** The signed-in carer's record, as the profile edits it. Only fields that the profile shows can prevent saving. */
class OwnRecord extends Nurse {
  override getValidators() {
    return createCustom1Validators({}, 'nurseCustom1Model', 'mobile')
  }

  /** Adds an entry for each field that was never filled in. Each entry holds its own key. */
  override parse(answer: unknown) {
    const record = super.parse(answer)
    const empty = getCustomFields('nurseCustom1Model', 'mobile').map(({ key }) => [key, { key }] as const)
    return { ...record, custom1: { ...Object.fromEntries(empty), ...record.custom1 } as CustomValues }
  }
}

/** Doesn't ask before the carer leaves the profile: unsaved text is lost. */
class ProfileForm extends Form<OwnRecord> {
  override markDirty() {
    return true
  }
}

/** Loads the carer's current record for editing. */
export async function loadProfile() {
  return new ProfileForm(await new OwnRecord({ id: vl.user.id }).fetch())
}

/** Updates the signed-in user, whom the day screen asks for missing fields, even after a start without network. */
export function keepOwnFields(custom1: CustomValues) {
  vl.user.set('custom1', custom1)
  const stored = JSON.parse(localStorage.getItem('user') ?? 'null') as { id: number } | null
  if (stored?.id === vl.user.id) localStorage.setItem('user', JSON.stringify({ ...stored, custom1 }))
}
