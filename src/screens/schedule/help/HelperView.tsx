import { ActionIcon, Button, Group, Popover, Text } from '@mantine/core'
import { IconInfoCircle } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useEffect, useState, type ReactNode } from 'react'
import { startTimer, stopTimer } from '../../../common/clock'
import { t } from '../../../common/texts'
import { isHelperRead, setHelperRead } from '../../../model/settings/userProperties'
import { getUserSettings } from '../../../model/sharedData'
import { Dialog } from '../../../ui/dialog'
import { RichText } from '../../../ui/RichText'
import { helps, type HelpId } from './helps'

interface HelperViewProps {
  helperId: HelpId
  /** The page's own button for the help, instead of the round one. */
  attachBtn?: ReactNode
}

/** Help about one screen, behind a button. A popover announces help that the user hasn't seen yet. */
export const HelperView = observer(function HelperView({ helperId, attachBtn }: HelperViewProps) {
  const { form, title, text } = helps[helperId]
  const [isLoaded, setLoaded] = useState(false)
  const [isAnnounced, setAnnounced] = useState(false)
  const [isOpen, setOpen] = useState(false)
  const isNew = isLoaded && !isHelperRead(helperId)

  useEffect(() => {
    // Without the user's settings it is unknown what the user has seen, so nothing is announced.
    getUserSettings().then(
      () => setLoaded(true),
      () => undefined,
    )
  }, [])
  useEffect(() => {
    if (!isNew) return
    const timer = startTimer(() => setAnnounced(true), 600)
    return () => stopTimer(timer)
  }, [isNew])

  function dismissHelper() {
    setAnnounced(false)
    if (!isHelperRead(helperId)) setHelperRead(helperId)
  }

  function showHelper() {
    dismissHelper()
    if (form === 'modal') setOpen(true)
  }

  const isModal = form === 'modal'
  return (
    <>
      <Popover opened={isAnnounced} position={isModal ? 'left' : 'bottom'} width={300}>
        <Popover.Target>
          {attachBtn ? (
            <span style={{ display: 'inline-block' }} onClickCapture={showHelper}>
              {attachBtn}
            </span>
          ) : (
            <ActionIcon
              variant={isNew ? 'light' : 'subtle'}
              color={isNew ? 'orange' : undefined}
              aria-label={t(title)}
              onClick={showHelper}
            >
              <IconInfoCircle size={20} />
            </ActionIcon>
          )}
        </Popover.Target>
        <Popover.Dropdown>
          <Group gap="xs" mb="xs" wrap="nowrap">
            <IconInfoCircle size={18} />
            <Text fw={650}>{t(isModal ? 'helper.new feature' : title)}</Text>
          </Group>
          <Text>{isModal ? t(title) : <RichText text={text} />}</Text>
          <Group mt="md" gap="sm" justify="flex-end">
            <Button variant="default" onClick={dismissHelper}>
              {t(isModal ? 'helper.dismiss' : 'functions.ok')}
            </Button>
            {isModal && <Button onClick={showHelper}>{t('helper.show')}</Button>}
          </Group>
        </Popover.Dropdown>
      </Popover>
      {isOpen && (
        <Dialog title={t(title)} size="lg" onClose={() => setOpen(false)}>
          <RichText text={text} />
        </Dialog>
      )}
    </>
  )
})
