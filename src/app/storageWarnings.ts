import { vent } from '../common/events'
import { t } from '../common/texts'
import { showError, showWarning } from '../ui/toasts'

vent.on('disk:error', () => showError(t('quota.error')))
vent.on('disk:warning', () => showWarning(t('quota.warning')))
