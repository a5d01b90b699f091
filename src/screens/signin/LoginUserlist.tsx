import { Button, Text, UnstyledButton } from '@mantine/core'
import { IconArrowUp, IconChevronRight, IconPlus } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { getTimeString } from '../../common/dates'
import { getDateStringYearIfNeededPublic } from '../../common/publicDates'
import { t } from '../../common/texts'
import { RichText } from '../../ui/RichText'
import classes from './LoginUserlist.module.css'
import { usersToChooseFrom } from './rememberedUsers'

interface LoginUserlistProps {
  /** There are no users to choose from yet. */
  isWelcome: boolean
  onSelect: (username: string) => void
  onNewUser: () => void
}

/** The users who have signed in on this phone. */
export const LoginUserlist = observer(function LoginUserlist({
  isWelcome,
  onSelect,
  onNewUser,
}: LoginUserlistProps) {
  return (
    <div className={classes.list}>
      <Button
        variant={isWelcome ? 'filled' : 'default'}
        size="lg"
        fullWidth
        leftSection={<IconPlus />}
        onClick={onNewUser}
      >
        {t('login.add user')}
      </Button>
      {isWelcome && (
        <div className={classes.welcome}>
          <Text>
            <RichText text="login.welcome" />
          </Text>
          <IconArrowUp className={classes.arrow} aria-hidden />
        </div>
      )}
      {usersToChooseFrom().map(({ username, lastLogin }) => (
        <UnstyledButton key={username} className={classes.user} onClick={() => onSelect(username.trim())}>
          <span className={classes.name}>
            {username}
            {lastLogin && (
              <Text span c="dimmed" display="block">
                {getDateStringYearIfNeededPublic(lastLogin)} {getTimeString(lastLogin)}
              </Text>
            )}
          </span>
          <IconChevronRight aria-hidden />
        </UnstyledButton>
      ))}
    </div>
  )
})
