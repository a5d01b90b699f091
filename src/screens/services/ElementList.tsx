import { ActionIcon, Anchor, Button, Text, Tooltip } from '@mantine/core'
import { IconArrowDown, IconArrowUp, IconPlus, IconX } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState, type ReactNode } from 'react'
import { t } from '../../common/texts'
import { getElementName, ServiceElement } from '../../model/service/ServiceElement'
import type { ServiceElementRecord } from '../../model/service/ServiceRecord'
import { ElementDialog } from './ElementDialog'
import { changeElement, inOrder, moveElement, takeOut } from './elementChanges'
import classes from './services.module.css'

interface ElementListProps {
  value: readonly ServiceElementRecord[]
  onChange: (elements: ServiceElementRecord[]) => void
}

const kindOf = ({ uiType }: ServiceElementRecord) => {
  const key = new ServiceElement({ uiType }).getTypeLocalizationKey()
  return key ? t(key) : uiType
}

/** The inputs of a service, in order. */
export const ElementList = observer(function ElementList({ value, onChange }: ElementListProps) {
  const [edited, setEdited] = useState<ServiceElementRecord | 'new' | null>(null)
  const shown = inOrder(value)
  const hidden = value.filter(({ removed }) => removed)
  const nameOf = (element: ServiceElementRecord) => getElementName(element) || kindOf(element)
  const tool = (label: string, icon: ReactNode, onClick: () => void, isHidden = false) => (
    <Tooltip label={label}>
      <ActionIcon
        aria-label={label}
        size={30}
        style={{ visibility: isHidden ? 'hidden' : undefined }}
        onClick={onClick}
      >
        {icon}
      </ActionIcon>
    </Tooltip>
  )
  return (
    <div className={classes.elements}>
      {!shown.length && <Text c="dimmed">{t('services.edit.no elements')}</Text>}
      {shown.map((element, place) => {
        const name = nameOf(element)
        return (
          <div key={element.id ?? `new ${place}`} className={classes.element}>
            <Anchor
              component="button"
              type="button"
              className={classes.name}
              onClick={() => setEdited(element)}
            >
              {name}
            </Anchor>
            <Text size="sm" c="dimmed">
              {kindOf(element)}
            </Text>
            {tool(
              t('people.client.move up', { name }),
              <IconArrowUp size={18} />,
              () => onChange(moveElement(value, element, -1)),
              place === 0,
            )}
            {tool(
              t('services.edit.move down', { name }),
              <IconArrowDown size={18} />,
              () => onChange(moveElement(value, element, 1)),
              place === shown.length - 1,
            )}
            {tool(`${t('functions.remove')}: ${name}`, <IconX size={18} />, () =>
              onChange(takeOut(value, element)),
            )}
          </div>
        )
      })}
      <Button variant="default" leftSection={<IconPlus size={18} />} onClick={() => setEdited('new')}>
        {t('services.edit.add element')}
      </Button>
      {hidden.length > 0 && (
        <div>
          <Text size="sm" c="dimmed">
            {t('services.edit.taken out')}
          </Text>
          {hidden.map((element) => (
            <div key={element.id} className={classes.element}>
              <span className={classes.name}>{nameOf(element)}</span>
              <Button
                size="compact-sm"
                variant="default"
                onClick={() => onChange(changeElement(value, element, { ...element, removed: false }))}
              >
                {t('services.edit.put back')}
              </Button>
            </div>
          ))}
        </div>
      )}
      {edited && (
        <ElementDialog
          element={edited === 'new' ? undefined : edited}
          onDone={(element) => onChange(changeElement(value, edited === 'new' ? null : edited, element))}
          onClose={() => setEdited(null)}
        />
      )}
    </div>
  )
})
