import { Button, Text, Textarea, TextInput } from '@mantine/core'
import { IconMail } from '@tabler/icons-react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { t } from '../../../common/texts'
import { vl } from '../../../common/vl'
import { setServiceValue } from '../serviceValues'
import type { ElementRowProps } from './elementRow'
import classes from './elements.module.css'

/** A message whose text is recorded on the visit. It can't be written on the phone, and isn't sent as an email. */
export const ServiceElementRow_Email = observer(function ServiceElementRow_Email({
  element,
  visit,
  isReadOnly,
}: ElementRowProps) {
  const [message, setMessage] = useState('')
  const id = element.id!
  if (isReadOnly && !visit.getServiceValuesForElementId(id).length) return null
  const isDisabled = isReadOnly || vl.phoneApp
  return (
    <div className={classes.block}>
      <div className="fieldLabel">{element.getLocalizedName()}</div>
      <TextInput label={t('services.elements.email receiver')} name="recipient" disabled={isDisabled} />
      <TextInput
        label={t('services.elements.email title')}
        name="serviceEmailTitle"
        maxLength={35}
        disabled={isDisabled}
      />
      <Textarea
        label={t('services.elements.email message')}
        name="serviceEmail"
        rows={isDisabled ? 3 : 10}
        maxLength={350}
        disabled={isDisabled}
        value={message}
        onChange={(event) => setMessage(event.currentTarget.value)}
      />
      {!isReadOnly && (
        <Text c="dimmed">
          {t(vl.phoneApp ? 'services.elements.email on computer' : 'services.elements.email not sent')}
        </Text>
      )}
      <Button
        variant="default"
        leftSection={<IconMail />}
        disabled={isDisabled}
        onClick={() => setServiceValue(visit, id, message)}
      >
        {t('functions.send')}
      </Button>
    </div>
  )
})
