/** The settings from the environment, read once at the start. */
export interface Settings {
  host: string
  port: number
  /** The port of the pages, if another server serves them. */
  pagesPort: number | null
  /** The address at which people reach the app if it is behind a proxy: "https://care.example.org". */
  publicAddress: string | null
  /** The code by which the phone app finds this organisation. Without one, the address itself is used. */
  companyCode: string | null
  dataFile: string
  appOrigins: string[]
  sessionMinutes: number
  loginDays: number
  clockToleranceMinutes: number
  minAppVersion: string | null
  demo: boolean
  demoOrg: 'ie' | 'fi'
  demoDays: number
  /** The least number of carers in the demo organisation. With hundreds of them, you see what is slow. */
  demoCarers: number
  demoPassword: string
  demoPin: string
  adminPassword: string | null
  /** Sets the clock, for repeatable tests. */
  demoNow: number | null
  /** The folder with the built pages; without one, only the API is served. */
  appFiles: string | null
}

export function readSettings(env: Record<string, string | undefined> = process.env): Settings {
  const number = (name: string, otherwise: number) => {
    const value = Number(env[name] || otherwise)
    if (!Number.isFinite(value) || value < 0) throw new Error(`${name} must be a number, not "${env[name]}".`)
    return value
  }
  const demoNow = env.DEMO_NOW ? Date.parse(env.DEMO_NOW) : null
  if (Number.isNaN(demoNow)) throw new Error(`DEMO_NOW must be an ISO time, not "${env.DEMO_NOW}".`)
  return {
    host: env.HOST || '127.0.0.1',
    port: number('PORT', 8080),
    pagesPort: number('PAGES_PORT', 0) || null,
    publicAddress: env.PUBLIC_ADDRESS?.replace(/\/+$/, '') || null,
    companyCode: env.COMPANY_CODE || null,
    dataFile: env.DATA_FILE || './data/velmora.db',
    appOrigins: (env.APP_ORIGINS ?? '').split(',').filter(Boolean),
    sessionMinutes: number('SESSION_MINUTES', 30),
    loginDays: number('LOGIN_DAYS', 30),
    clockToleranceMinutes: number('CLOCK_TOLERANCE_MINUTES', 5),
    minAppVersion: env.MIN_APP_VERSION || null,
    demo: env.DEMO !== 'off',
    demoOrg: env.DEMO_ORG === 'fi' ? 'fi' : 'ie',
    demoDays: number('DEMO_DAYS', 90),
    demoCarers: number('DEMO_CARERS', 0),
    demoPassword: env.DEMO_PASSWORD || 'Sampla-7391',
    demoPin: env.DEMO_PIN || '7391',
    adminPassword: env.ADMIN_PASSWORD || null,
    demoNow,
    appFiles: env.APP_FILES || null,
  }
}

/** The address of a page. On a single machine, office and phone have different ones: tabs of one address share the sign-in. */
export function pageAddress({ host, port, pagesPort, publicAddress }: Settings, page: '' | 'phone') {
  if (publicAddress) return `${publicAddress}/${page}`
  const isLocal = ['127.0.0.1', '0.0.0.0', '::'].includes(host)
  return `http://${isLocal ? (page ? 'localhost' : '127.0.0.1') : host}:${pagesPort ?? port}/${page}`
}
