import { request } from '../../common/http'

/**
 * Sends a text message to carers' mobile phones. An empty answer is a success too, because each message costs money. A message
 * that is repeated with the same `once` is only sent once.
 */
export const sendTextMessage = (carerIds: number[], content: string, once: string) =>
  request('message', {
    method: 'POST',
    form: { 'recipients[]': carerIds, content },
    once,
    mayBeEmpty: true,
  })
