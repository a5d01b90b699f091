import { Box, Group, Input, Stack, Text } from '@mantine/core'
import { observer } from 'mobx-react-lite'
import { useId } from 'react'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import type { Visit } from '../../../model/visit/Visit'
import type { Form } from '../../../ui/form'
import { DropDownPicker } from '../../../ui/select'
import { InfoPopover } from './InfoPopover'

const path = 'recurrenceInfo.preferredCarerId'
const topics = ['scheduling', 'for client', 'for visit', 'optimization'] as const

/** The carer who should come whenever possible. */
export const PreferredCarerField = observer(function PreferredCarerField({ form }: { form: Form<Visit> }) {
  const id = useId()
  const carers = vl.nurseCollection?.models ?? []
  const { labelProps, ...field } = form.field(path, {
    show: (carerId) => vl.nurseCollection?.findDistinctName(carerId as number) ?? '',
  })
  return (
    <Box flex="1 1 200px">
      {/* Inside the label, the icon would be read out as part of it. */}
      <Group gap={4} wrap="nowrap" {...labelProps} style={{ alignItems: 'center' }}>
        <Input.Label htmlFor={id}>{t('visits.preferred carer')}</Input.Label>
        <InfoPopover title={t('visits.preferred carer popover.title')}>
          <Stack gap="xs">
            <Text size="sm">{t('visits.preferred carer popover.info')}</Text>
            {topics.map((topic) => (
              <Text key={topic} size="sm">
                <strong>{t(`visits.preferred carer popover.${topic}`)}</strong>{' '}
                {t(`visits.preferred carer popover.${topic} info`)}
              </Text>
            ))}
          </Stack>
        </InfoPopover>
      </Group>
      <DropDownPicker
        id={id}
        aria-label={t('visits.preferred carer')}
        placeholder={t('visits.no preferred carer')}
        collection={[...carers].sort((a, b) => Number(b.isEnabled()) - Number(a.isEnabled()))}
        optionFormatter={(carer) => vl.nurseCollection!.getDistinctName(carer)}
        optionGroupLocalizationKey={(carer) =>
          carer.isEnabled() ? 'nurses.active nurses' : 'nurses.inactive nurses'
        }
        {...field}
        clearable
      />
    </Box>
  )
})
