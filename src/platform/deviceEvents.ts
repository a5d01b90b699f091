import { shell } from './device'

type DeviceEvent = 'pause' | 'resume' | 'backbutton' | 'menubutton' | 'orientationchange' | 'moveTo'

/** The events that the phone's shell fires on the page. iOS has its own names for two of them. */
const shellNames: Record<DeviceEvent, string[]> = {
  pause: ['pause', 'resign'],
  resume: ['resume', 'active'],
  backbutton: ['backbutton'],
  menubutton: ['menubutton'],
  orientationchange: ['orientationchange'],
  moveTo: ['moveTo'],
}

/** Events of the device. In a browser without a shell, hiding and showing the page count as pause and resume. */
export const deviceEvents = {
  on(event: DeviceEvent, listener: () => void) {
    const target = event === 'moveTo' ? window : document
    for (const name of shellNames[event]) target.addEventListener(name, listener)
    if (shell() || (event !== 'pause' && event !== 'resume')) return
    document.addEventListener('visibilitychange', () => {
      if (document.hidden === (event === 'pause')) listener()
    })
  },
}
