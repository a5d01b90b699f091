import { ActionIcon, Button, Text } from '@mantine/core'
import { IconPencil, IconPlus, IconTrash } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ApiUrls } from '../../../common/ApiUrls'
import { compareTexts } from '../../../common/compareTexts'
import { isNotThere } from '../../../common/errors'
import { request, requestList } from '../../../common/http'
import { isAdministrator } from '../../../common/signedIn'
import { t } from '../../../common/texts'
import type { RiskTypeRecord } from '../../../model/client/RiskAssessment'
import { ask } from '../../../ui/dialog'
import { Empty, Loadable, SkeletonRows } from '../../../ui/Loadable'
import { useLoaded } from '../../../ui/useLoaded'
import { RiskTypeDialog } from './RiskTypeDialog'
import classes from './risks.module.css'

const addressOf = ({ _id }: RiskTypeRecord) => `${ApiUrls.MANAGER_API_RISK_TYPES}/${encodeURIComponent(_id)}`

/** The risks that can be chosen for clients. */
export const RiskTypes = observer(function RiskTypes() {
  const types = useLoaded('types', async () => {
    const found = await requestList<RiskTypeRecord>(ApiUrls.MANAGER_API_RISK_TYPES)
    return found.toSorted((one, other) => compareTexts(one.name, other.name))
  })
  const [edited, setEdited] = useState<RiskTypeRecord | 'new' | null>(null)
  const mayChange = isAdministrator()

  async function save(name: string, once: string) {
    const isNew = edited === 'new'
    try {
      await request(isNew ? ApiUrls.MANAGER_API_RISK_TYPES : addressOf(edited as RiskTypeRecord), {
        method: isNew ? 'POST' : 'PATCH',
        json: { name },
        once,
        isNew,
      })
    } finally {
      // The change may be stored even without an answer.
      types.reload()
    }
  }

  const remove = (type: RiskTypeRecord) =>
    ask({
      title: t('settings.risks.delete', { name: type.name }),
      text: t('settings.risks.delete info'),
      action: t('functions.delete'),
      isDangerous: true,
      onAction: async () => {
        await request(addressOf(type), { method: 'DELETE' }).catch((error: unknown) => {
          // A colleague, or an earlier try whose answer was lost, has already deleted it.
          if (!isNotThere(error)) throw error
        })
        types.reload()
      },
    })

  return (
    <div>
      <div className={classes.tools}>
        {mayChange ? (
          <Button leftSection={<IconPlus size={18} />} onClick={() => setEdited('new')}>
            {t('settings.risks.add')}
          </Button>
        ) : (
          <Text>{t('settings.risks.only admins')}</Text>
        )}
      </div>
      <Loadable
        of={types}
        loading={<SkeletonRows />}
        isEmpty={(list) => !list.length}
        empty={<Empty>{t('settings.risks.none yet')}</Empty>}
      >
        {(list) => (
          <ul className={classes.list}>
            {list.map((type) => (
              <li key={type._id}>
                <span>{type.name}</span>
                {mayChange && (
                  <>
                    <ActionIcon
                      aria-label={`${t('settings.risks.edit')}: ${type.name}`}
                      onClick={() => setEdited(type)}
                    >
                      <IconPencil size={18} />
                    </ActionIcon>
                    <ActionIcon
                      aria-label={`${t('functions.delete')}: ${type.name}`}
                      onClick={() => void remove(type)}
                    >
                      <IconTrash size={18} />
                    </ActionIcon>
                  </>
                )}
              </li>
            ))}
          </ul>
        )}
      </Loadable>
      {edited && (
        <RiskTypeDialog
          name={edited === 'new' ? '' : edited.name}
          onSave={save}
          onClose={() => setEdited(null)}
        />
      )}
    </div>
  )
})
