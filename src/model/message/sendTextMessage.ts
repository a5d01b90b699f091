import { request } from '../../common/http'

/**
 * Sends a text message to the mobile phones of carers. An answer without content is a success too: each message costs. What comes
 * again with the same mark goes out once.
 */
export const sendTextMessage = (carerIds: number[], content: string, once: string) =>
  request('message', {
    method: 'POST',
    form: { 'recipients[]': carerIds, content },
    headers: { 'Idempotency-Key': once },
    mayBeEmpty: true,
  })
