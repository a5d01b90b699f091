import { Paper, Title } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { getDateString } from '../../../common/dates'
import { t } from '../../../common/texts'
import { Visit } from '../../../model/visit/Visit'
import { Loadable } from '../../../ui/Loadable'
import { useLoaded } from '../../../ui/useLoaded'
import { VisitLocationMap } from './VisitLocationMap'

declare module '../../../common/screenProps' {
  interface ScreenProps {
    visitMap: { id: string }
  }
}

/** The places of one visit, on a page of their own. */
export default observer(function VisitMap({ id }: { id: string }) {
  const visit = useLoaded(id, () => new Visit({ id: Number(id) }).fetch())
  return (
    <Loadable of={visit}>
      {(loaded) => {
        const start = loaded.getStartTime()
        return (
          <Paper p="lg" m="lg">
            <Title order={1} mb="md">
              {t('visits.visit')}
              {start != null && ` - ${getDateString(start)}`}
            </Title>
            <VisitLocationMap visit={loaded} hasShortLegend />
          </Paper>
        )
      }}
    </Loadable>
  )
})
