import { request } from '../../common/http'

/** Sends a text message to the mobile phones of carers. An answer without content is a success too: each message costs. */
export const sendTextMessage = (carerIds: number[], content: string) =>
  request('message', { method: 'POST', form: { 'recipients[]': carerIds, content }, mayBeEmpty: true })
