import { Button, ColorSwatch, Fieldset, Group, Menu, Stack, Text, Textarea } from '@mantine/core'
import { IconUsers } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { getPropertyValue } from '../../common/properties'
import { EPropertyCarerReplySMSNumber } from '../../common/propertyNames'
import { t } from '../../common/texts'
import { vl } from '../../common/vl'
import { loadShared, loadSharedAnew } from '../../model/sharedData'
import { getTeamChoices } from '../../model/team/teamLimits'
import { track } from '../../platform/analytics'
import { AlertArea } from '../../ui/AlertArea'
import { Loadable } from '../../ui/Loadable'
import { getPersonLabel, PeopleTokenInput } from '../../ui/people'
import { RemainingCharacters, SmsCounter } from '../../ui/TextCounter'
import { useLoaded } from '../../ui/useLoaded'
import { longestMessage, type TextMessage } from './TextMessage'

/** Always reloads the carers, so that their phone numbers are up to date. */
const loadPeople = () => Promise.all([loadSharedAnew('nurseCollection'), loadShared('teamCollection')])

/** The recipients and the text. */
export const MessageFields = observer(function MessageFields({ message }: { message: TextMessage }) {
  const people = useLoaded('people', loadPeople)
  useEffect(() => track('view', 'compose'), [])
  if (message.state === 'done') return <AlertArea kind="success">{t('messages.sms sent')}</AlertArea>
  return <Loadable of={people}>{() => <Fields message={message} />}</Loadable>
})

const Fields = observer(function Fields({ message }: { message: TextMessage }) {
  const { recipients, text, withoutNumber, offered } = message
  const ids = new Set(offered.map(({ id }) => id))
  return (
    <Fieldset variant="unstyled" disabled={message.state === 'sending'}>
      <Stack gap="md">
        <Group gap="sm">
          <TeamMenu onChoose={(team) => message.addTeam(team)} />
          <Button variant="subtle" disabled={!recipients.length} onClick={() => message.setRecipients([])}>
            {recipients.length
              ? t('messages.clear all', { amount: recipients.length })
              : t('functions.clear all')}
          </Button>
        </Group>
        <PeopleTokenInput
          label={t('messages.to')}
          placeholder={t('messages.type carer names')}
          address="nurses/search"
          value={recipients}
          onChange={(people) => message.setRecipients(people)}
          typed={message.typedName}
          onType={(name) => message.typeName(name)}
          isOffered={({ id }) => ids.has(id)}
          showMobile
          autoFocus={!vl.phoneApp}
        />
        {withoutNumber.length > 0 && (
          <AlertArea kind="warning">
            {[t('messages.carers without number'), ...withoutNumber.map((carer) => getPersonLabel(carer))]}
          </AlertArea>
        )}
        <div>
          <Textarea
            label={t('messages.msg')}
            placeholder={t('placeholders.write message')}
            autosize
            minRows={3}
            error={message.lengthProblem}
            value={text}
            onChange={(event) => message.setText(event.currentTarget.value)}
          />
          <Group justify="space-between" wrap="nowrap" align="start">
            <SmsCounter text={text} receivers={recipients.length} />
            <RemainingCharacters text={text} maxLength={longestMessage} />
          </Group>
        </div>
        {!getPropertyValue(EPropertyCarerReplySMSNumber) && (
          <Text size="xs" c="dimmed">
            {t('messages.info msg cannot be replied')}
          </Text>
        )}
        <Text size="sm" mih="1lh" role="status">
          {!(recipients.length && text.trim()) && !withoutNumber.length && t('messages.to be sent')}
        </Text>
      </Stack>
    </Fieldset>
  )
})

/** Choosing a team adds its carers. The same team can be chosen again. */
const TeamMenu = observer(function TeamMenu({ onChoose }: { onChoose: (team: string) => void }) {
  const { teams, hasAll } = getTeamChoices()
  if (!vl.teamCollection?.length) return null
  return (
    <Menu position="bottom-start">
      <Menu.Target>
        <Button variant="default" leftSection={<IconUsers size={18} />}>
          {t('messages.add team')}
        </Button>
      </Menu.Target>
      <Menu.Dropdown>
        {hasAll && <Menu.Item onClick={() => onChoose('all')}>{t('teams.all teams')}</Menu.Item>}
        {teams.map((team) => (
          <Menu.Item
            key={team.id}
            leftSection={<ColorSwatch color={team.getColor()} size={12} withShadow={false} />}
            onClick={() => onChoose(String(team.id))}
          >
            {team.getName()}
          </Menu.Item>
        ))}
      </Menu.Dropdown>
    </Menu>
  )
})
