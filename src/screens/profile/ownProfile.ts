import { compareCodes } from '../../common/compareTexts'
import { createCustom1Validators, getCustomFields, partsOf } from '../../common/customFields'
import { tKey } from '../../common/texts'
import { vl } from '../../common/vl'
import { Nurse } from '../../model/user/Nurse'
import type { CustomValues } from '../../model/user/UserRecord'
import { Form } from '../../ui/form'

/** The organisation's own fields that the phone shows, in the order of their labels. */
export const getProfileFields = () =>
  getCustomFields('nurseCustom1Model', 'mobile')
    .map((field) => ({
      ...field,
      parts: partsOf(field).map((part) => ({
        part,
        path: `custom1.${field.key}.${part}` as const,
        label: tKey(`custom1.${field.key}.${part}`),
      })),
    }))
    .filter(({ parts }) => parts.length > 0)
    .toSorted(({ parts: [one] }, { parts: [other] }) => compareCodes(one!.label, other!.label))

/** The signed-in carer's record as the profile edits it: what it doesn't show holds up no save. */
class OwnRecord extends Nurse {
  override getValidators() {
    return createCustom1Validators({}, 'nurseCustom1Model', 'mobile')
  }

  /** A field that was never filled in has no entry yet; each entry holds its own key. */
  override parse(answer: unknown) {
    const record = super.parse(answer)
    const empty = getCustomFields('nurseCustom1Model', 'mobile').map(({ key }) => [key, { key }] as const)
    return { ...record, custom1: { ...Object.fromEntries(empty), ...record.custom1 } as CustomValues }
  }
}

/** Who leaves the profile is not asked: what was typed goes. */
class ProfileForm extends Form<OwnRecord> {
  override markDirty() {
    return true
  }
}

/** The carer's record as the back end has it, ready to be edited. */
export async function loadProfile() {
  return new ProfileForm(await new OwnRecord({ id: vl.user.id }).fetch())
}

/** The day asks the signed-in user for these fields, and so does the next start without network. */
export function keepOwnFields(custom1: CustomValues) {
  vl.user.set('custom1', custom1)
  const stored = JSON.parse(localStorage.getItem('user') ?? 'null') as { id: number } | null
  if (stored?.id === vl.user.id) localStorage.setItem('user', JSON.stringify({ ...stored, custom1 }))
}
