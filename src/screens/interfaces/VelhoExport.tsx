import { Button, Paper, Stack, Text, Title } from '@mantine/core'
import { IconDownload } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ApiUrls } from '../../common/ApiUrls'
import { now } from '../../common/clock'
import { saveCsv } from '../../common/csv'
import { getDateEnd, getDayAfter, getModelDateString, getMonthStart } from '../../common/dates'
import { requestList } from '../../common/http'
import { t } from '../../common/texts'
import { loadSharedAnew } from '../../model/sharedData'
import { isOpenShift } from '../../model/work/isOpenShift'
import type { ListedShiftRecord } from '../../model/work/WorkRecord'
import { AlertArea } from '../../ui/AlertArea'
import { DateRangeField } from '../../ui/dates'
import { useAction } from '../../ui/useAction'
import { shiftTable } from './shiftTable'

declare module '../../common/screenProps' {
  interface ScreenProps {
    velhoExport: NoProps
  }
}

function lastMonth() {
  const end = getDayAfter(getMonthStart(now()), -1)
  return { start: getMonthStart(end), end: getDateEnd(end) }
}

/** Exports reported work shifts for the external shift planner. */
const VelhoExport = observer(function VelhoExport() {
  const [range, setRange] = useState(lastMonth)
  const [counts, setCounts] = useState<{ reported: number; open: number } | null>(null)
  const download = useAction(async () => {
    setCounts(null)
    const days = [getModelDateString(range.start), getModelDateString(getDayAfter(range.end, 1))]
    const [shifts, carers] = await Promise.all([
      requestList<ListedShiftRecord>(`${ApiUrls.API_V2_WORK_SHIFTS_BETWEEN_DATES}/${days.join('/')}`),
      loadSharedAnew('nurseCollection'),
    ])
    const reported = shifts.filter(({ status }) => status === 'OK')
    if (reported.length)
      saveCsv(
        `${t('general.work shifts')} ${days[0]} ${getModelDateString(range.end)}`,
        shiftTable(reported, carers),
      )
    setCounts({ reported: reported.length, open: shifts.filter(isOpenShift).length })
  })
  return (
    <Paper p="lg" m="lg">
      <Title order={1} size="h2" mb="md">
        {t('interfaces.shift planner')}
      </Title>
      <Stack align="flex-start">
        <Text>{t('interfaces.what shifts')}</Text>
        <DateRangeField
          label={t('visits.date')}
          {...range}
          onChange={(chosen) => {
            setRange(chosen)
            setCounts(null)
          }}
          disabled={download.isRunning}
        />
        <Button
          leftSection={<IconDownload size={18} aria-hidden />}
          loading={download.isRunning}
          onClick={() => void download.run()}
        >
          {t('interfaces.download shifts')}
        </Button>
        <AlertArea>{download.failure}</AlertArea>
        {counts && (
          <AlertArea kind="info">
            {counts.reported
              ? t('interfaces.shifts downloaded', { count: counts.reported })
              : t('interfaces.no shifts')}
          </AlertArea>
        )}
        {counts && counts.open > 0 && (
          <AlertArea kind="warning">{t('interfaces.shifts not reported', { count: counts.open })}</AlertArea>
        )}
      </Stack>
    </Paper>
  )
})

export default VelhoExport
