import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import type { Medicine } from '../../model/medicine/Medicine'
import { Loadable, SkeletonRows } from '../../ui/Loadable'
import { IngredientListView, useRegisterEntry } from '../../ui/medicine'
import { useShared } from '../../ui/useShared'
import classes from './RegisterInfo.module.css'

/** What the register says about a medicine, in the version from which the medicine was made. */
export const RegisterInfo = observer(function RegisterInfo({ medicine }: { medicine: Medicine }) {
  const entry = useRegisterEntry({
    medicationId: medicine.getMedicationId(),
    medicationVersionId: medicine.getMedicationVersionId(),
  })
  const forms = useShared('medicationFormCollection')
  return (
    <div className={classes.info}>
      <Loadable of={entry} loading={<SkeletonRows count={2} height={22} />}>
        {(found) => (
          <>
            <strong>{t('clients.medicines.form')}</strong>
            <span>{forms.data?.[0].get(found?.getFormId())?.getName() ?? '-'}</span>
            <strong>{t('clients.medicines.ingredients')}</strong>
            <div>
              {found ? (
                <IngredientListView collection={found.getIngredients()} />
              ) : (
                t('settings.medication.ingredients.no items')
              )}
            </div>
          </>
        )}
      </Loadable>
    </div>
  )
})
