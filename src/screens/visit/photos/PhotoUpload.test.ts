import { notifications } from '@mantine/notifications'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { vent } from '../../../common/events'
import { setTenantSettings } from '../../../common/tenantSettings.fixture'
import { vl } from '../../../common/vl'
import { ServiceValue } from '../../../model/service/ServiceValue'
import { Visit } from '../../../model/visit/Visit'
import { capturePhoto } from './Camera'
import { PhotoUpload } from './PhotoUpload'
import { followSentPhotos } from './sentPhotos'

const photo = 'file:///data/cache/2027 03.jpg'
const sendFile = vi.fn<NonNullable<VelmoraShell['sendFile']>>()
const takePicture = vi.fn<NonNullable<VelmoraShell['camera']>['takePicture']>()
const cleanUp = vi.fn<() => Promise<void>>()
const answer = (id: number) =>
  JSON.stringify({ id, visitId: 5, serviceElement: { id: 7 }, value: `9${id}`, timestamp: 5000 })

function start(platform = 'Android') {
  const camera = { takePicture, cleanUp }
  vi.stubGlobal('window', { velmoraShell: { device: { platform }, camera, sendFile } })
}

beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(vl, { phoneApp: true })
  for (const [name, value] of Object.entries({
    vlBackend: 'https://care.example',
    token: 'short',
    logintoken: 'long',
    jwtToken: 'jwt',
  }))
    localStorage.setItem(name, value)
  start()
})
afterEach(() => {
  // The next test must not receive a photo that is still waiting for its visit.
  followSentPhotos(new Visit({ id: 5 }), 7)()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.resetAllMocks()
  vent.clear()
  setTenantSettings({})
  Object.assign(vl, { phoneApp: false })
})

test.each([
  ['Android', { headertoken: 'short', logintoken: 'long' }],
  ['iOS 19', { Authorization: 'Bearer jwt' }],
])('a photo taken with %s is sent with its credentials and shows on the visit', async (platform, headers) => {
  start(platform)
  sendFile.mockResolvedValue(answer(1))
  const visit = new Visit({ id: 5 })
  const stop = followSentPhotos(visit, 7)
  const upload = new PhotoUpload(photo, 5, 7)
  await upload.send()
  expect(sendFile.mock.lastCall!.slice(0, 3)).toEqual([
    photo,
    'https://care.example/servicevalues/5/7/image',
    { field: 'file-data', fileName: '2027 03.jpg', type: 'image/jpeg', headers },
  ])
  expect(upload.state).toBe('hidden')
  expect(visit.get('serviceValues')).toMatchObject([{ id: 1, serviceElementId: 7, value: '91' }])
  stop()
})

test('the phone keeps its photos as long as one of them still has to be sent', async () => {
  const [first, second] = [new PhotoUpload(photo, 5, 7), new PhotoUpload(photo, 5, 7)]
  sendFile.mockResolvedValueOnce("<html>A proxy's login page</html>").mockResolvedValueOnce(answer(4))
  await first.send()
  await second.send()
  expect([first.state, second.state, cleanUp.mock.calls.length]).toEqual(['failed', 'hidden', 0])

  sendFile.mockResolvedValueOnce(answer(5))
  await first.send()
  expect([first.state, cleanUp.mock.calls.length]).toEqual(['hidden', 1])
})

test('without network an upload is tried six times, and again when the carer wants it', async () => {
  sendFile.mockRejectedValue(new Error('no network'))
  const upload = new PhotoUpload(photo, 5, 7)
  const sending = upload.send()
  await vi.advanceTimersByTimeAsync(4999)
  expect([sendFile.mock.calls.length, upload.state]).toEqual([5, 'sending'])
  await vi.advanceTimersByTimeAsync(1)
  await sending
  expect([sendFile.mock.calls.length, upload.state]).toEqual([6, 'failed'])

  sendFile.mockResolvedValue('')
  await upload.send()
  expect([sendFile.mock.calls.length, upload.state]).toEqual([7, 'failed'])
  upload.cancel()
})

test('carer and office hear of a photo that fails after the carer has left the visit', async () => {
  const save = vi.spyOn(ServiceValue.prototype, 'save').mockResolvedValue(new ServiceValue({}))
  const show = vi.spyOn(notifications, 'show')
  sendFile.mockRejectedValue(new Error('no network'))
  const upload = new PhotoUpload(photo, 5, 7)
  const sending = upload.send()
  upload.cancel()
  await vi.runAllTimersAsync()
  await sending
  expect(save.mock.contexts).toMatchObject([{ attributes: { visitId: 5, value: 'FAILED' } }])
  expect(show).toHaveBeenCalledOnce()
  expect(upload.state).toBe('hidden')
})

test('a late answer goes to the visit that is open by then, not to the one that was left', async () => {
  const [left, opened] = [new Visit({ id: 5 }), new Visit({ id: 5 })]
  let take: (text: string) => void
  sendFile.mockReturnValue(new Promise<string>((resolve) => (take = resolve)))
  const leave = followSentPhotos(left, 7)
  const upload = new PhotoUpload(photo, 5, 7)
  const sending = upload.send()
  upload.cancel()
  leave()
  take!(answer(2))
  await sending
  const stop = [
    followSentPhotos(opened, 8),
    followSentPhotos(new Visit({ id: 6 }), 7),
    followSentPhotos(opened, 7),
  ]
  expect([left, opened].map((visit) => visit.serviceValues.length)).toEqual([0, 1])
  for (const end of stop) end()
})

test('shows the progress by size where that is known, else in steps', async () => {
  const upload = new PhotoUpload(photo, 5, 7)
  const percents: number[] = []
  sendFile.mockImplementation(async (_file, _address, _transfer, onProgress) => {
    percents.push(upload.percent)
    for (const lengthComputable of [false, false, true]) {
      onProgress({ lengthComputable, loaded: 2, total: 3 })
      percents.push(upload.percent)
    }
    return answer(3)
  })
  await upload.send()
  expect(percents).toEqual([1, 6, 11, 67])
})

test('leaving the camera gives no photo, a camera that fails says why, and neither locks the phone', async () => {
  const lock: string[] = []
  vent.on('login:overrideLockScreen', () => lock.push('held off'))
  vent.on('login:removeOverrideLockScreen', () => lock.push('free'))
  takePicture.mockRejectedValueOnce('Camera cancelled.')
  expect(await capturePhoto()).toBeNull()
  expect(lock).toEqual(['held off'])
  // The next photo follows at once, and its camera stays open for longer.
  await vi.advanceTimersByTimeAsync(1000)
  takePicture.mockReturnValueOnce(new Promise((take) => void setTimeout(take, 5000, photo)))
  const next = capturePhoto()
  await vi.advanceTimersByTimeAsync(6999)
  expect([await next, ...lock]).toEqual([photo, 'held off', 'held off'])
  await vi.advanceTimersByTimeAsync(1)
  expect(lock).toEqual(['held off', 'held off', 'free'])

  setTenantSettings({ properties: { PGDisableCameraCorrectOrientation: '1' } })
  takePicture.mockRejectedValueOnce('No space left')
  await expect(capturePhoto()).rejects.toBe('No space left')
  expect(takePicture.mock.calls).toEqual([
    [{ quality: 40, correctOrientation: true }],
    [{ quality: 40, correctOrientation: true }],
    [{ quality: 40, correctOrientation: false }],
  ])
})
