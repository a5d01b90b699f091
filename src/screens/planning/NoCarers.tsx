import { Button } from '@mantine/core'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { Empty } from '../../ui/Loadable'

/** Whether there is nobody at all who could get a row on a board. */
export const isWithoutCarers = () => !vl.nurseCollection?.some((carer) => carer.isEnabled())

/** What a board shows an organisation that has no carers yet. */
export const NoCarers = () => (
  <Empty
    button={
      <Button component="a" href="#people/carers/add">
        {t('nav.addCarer')}
      </Button>
    }
  >
    {t('people.no carers')}
  </Empty>
)
