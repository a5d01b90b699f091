import { Anchor, Button, Paper, SimpleGrid, Text, Title } from '@mantine/core'
import { IconCheck, IconChevronRight } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { EUserRoleSuperAdmin } from '../../common/constants'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import classes from './home.module.css'

const isSuperAdmin = () => vl.userRole === EUserRoleSuperAdmin

/** What an organisation needs before its first visit, in this order. */
const getSteps = () =>
  [
    {
      label: 'home.first steps.settings',
      to: isSuperAdmin() ? '#accountsettings' : '#settings',
      isDone: vl.settings().getCustomerName() !== '',
    },
    // A visit without a product can't be billed.
    {
      label: 'home.first steps.products',
      to: '#settings/products',
      isDone: vl.settings().activeVisitTypes.length > 0,
    },
    { label: 'home.first steps.teams', to: '#people/teams', isDone: Boolean(vl.teamCollection?.length) },
    { label: 'home.first steps.carers', to: '#people/carers', isDone: Boolean(vl.nurseCollection?.length) },
    {
      label: 'home.first steps.clients',
      to: '#people/clients',
      isDone: Boolean(vl.clientCollection?.length),
    },
  ] as const

/** Shows a new organisation where to begin, as long as it has no carers or no clients. */
export const FirstSteps = observer(function FirstSteps() {
  return (
    <Paper component="section">
      <header className={classes.head}>
        <Title order={2} size="h3">
          {t('home.first steps.title')}
        </Title>
      </header>
      <SimpleGrid cols={{ base: 1, sm: 2, lg: 5 }} p="lg" component="ol" className={classes.steps}>
        {getSteps().map(({ label, to, isDone }, place) => (
          <li key={label}>
            <Button
              component="a"
              href={to}
              variant="default"
              fullWidth
              justify="space-between"
              rightSection={
                isDone ? (
                  <IconCheck size={18} aria-label={t('functions.done')} />
                ) : (
                  <IconChevronRight size={18} aria-hidden />
                )
              }
            >
              {place + 1}. {t(label)}
            </Button>
          </li>
        ))}
      </SimpleGrid>
      {isSuperAdmin() && (
        <Text px="lg" pb="lg" size="sm">
          {t('home.first steps.from file')}{' '}
          <Anchor href="#interfaces" underline="always" inherit>
            {t('nav.import')}
          </Anchor>
        </Text>
      )}
    </Paper>
  )
})
