import { Text, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { t } from '../../common/texts'
import type { Visit } from '../../model/visit/Visit'
import classes from './VisitScreen.module.css'

/** The notes of a visit, for carers who can only read them. */
export const VisitNotes = observer(function VisitNotes({ visit }: { visit: Visit }) {
  return (
    <>
      <Title order={2} size="h3">
        {t('visits.visit notes')}
      </Title>
      <Text className={classes.notes}>{visit.get('notes') || '-'}</Text>
    </>
  )
})
