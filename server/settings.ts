import { join, resolve } from 'node:path'

/** Everything that differs from one site server to the next. */
export type Settings = ReturnType<typeof readSettings>

export function readSettings(environment: Record<string, string | undefined> = process.env) {
  const text = (name: string, otherwise = '') => environment[name]?.trim() || otherwise
  const list = (name: string) =>
    text(name)
      .split(/[\s,]+/)
      .filter(Boolean)

  const dataFolder = resolve(text('DATA_FOLDER', 'data'))

  return {
    host: text('HOST', '0.0.0.0'),
    /** The client draws one of them at each page load. */
    ports: portsIn(text('PORT', '4433-4438')),
    /** Those of all processes, where several share the work; none = the ones of this process, or the proxy's. */
    clientPorts: portsIn(text('CLIENT_PORTS')),
    dataFolder,
    /** Who the school is, what it has bought, and its keys. */
    schoolFile: resolve(text('SCHOOL_FILE', join(dataFolder, 'school.json'))),
    /** Packages to install from, each a folder or a .zip. */
    productFolder: resolve(text('PRODUCT_FOLDER', join(dataFolder, 'products'))),
    /** Where a school's own server finds the hosted one; "" = it has none. */
    hostedServerUrl: text('HOSTED_SERVER_URL').replace(/\/+$/, ''),
    /** The first password of a new school's in-charge; "" = one is drawn. */
    inchargePassword: text('INCHARGE_PASSWORD'),
    /** A PostgreSQL server; "" = the embedded database in the data folder. */
    databaseUrl: text('DATABASE_URL'),
    /** Serves many schools over the internet, instead of being one school's own. */
    hosted: text('SITE_ROLE', 'own') === 'hosted',
    /** Starts with a school to try things out, whose accounts and password are known to everybody. */
    demo: text('DEMO', text('DATABASE_URL') || text('SCHOOL_FILE') ? 'no' : 'yes') === 'yes',
    demoPassword: text('DEMO_PASSWORD', 'green-1234'),
    /** A proxy in front of the server tells in `X-Forwarded-For` who calls. */
    behindProxy: text('BEHIND_PROXY', 'no') === 'yes',
    /** Files in PEM form. Browsers give the microphone to https and localhost only. */
    certificate: text('CERTIFICATE'),
    certificateKey: text('CERTIFICATE_KEY'),
    /** Where the school's days begin and end. */
    timeZone: text('TIME_ZONE', Intl.DateTimeFormat().resolvedOptions().timeZone),
    /** "live" takes course media from the content repository. */
    mediaEndPoint: text('MEDIA_END_POINT', 'local'),
    /** Gives every asset, with its key, to whoever asks without signing in: for authors' machines. */
    isAssetServer: text('ASSET_SERVER_URL') === 'self',
    serverType: text('SERVER_TYPE'),
    /** What the phone app's store offers; an app of another version asks for an update. */
    phoneAppVersion: text('PHONE_APP_VERSION'),
    /** Schools with one of these products start under their own name and colours. */
    whiteLabelProducts: list('WHITE_LABEL_PRODUCTS'),
    /** The mail server for the codes that prove an e-mail address: smtp://user:password@host:587. */
    smtpUrl: text('SMTP_URL'),
    mailFrom: text('MAIL_FROM', 'no-reply@localhost'),
    /** Sends the codes that prove a phone: an address in which {to} and {text} are filled in. */
    smsGatewayUrl: text('SMS_GATEWAY_URL'),
    /** The push service, and the one phone that gets its messages. */
    push: {
      sendUrl: text('PUSH_SEND_URL'),
      serverKey: text('PUSH_SERVER_KEY'),
      targetToken: text('PUSH_TARGET_TOKEN'),
      title: text('PUSH_TITLE', 'Notification title'),
      body: text('PUSH_BODY', 'Notification body'),
    },
    /** The largest file, as it travels in Base64; and the most that a school's own server sends the hosted one at once. */
    fileBytes: Number(text('MESSAGE_MEGABYTES', '150')) * 1024 * 1024,
    /** Read by the page, under these names. */
    page: Object.fromEntries(
      [
        'END_POINT_URL',
        'WEB_UPLOADS_URL',
        'PRODUCT_END_POINT_URL',
        'ASSET_SERVER_URL',
        'ICE_SERVERS',
        'STATIC_AUDIO_PATH',
        'BRAND_ADDRESS',
        'BRAND_WEBSITE',
        'BRAND_EMAIL',
        'BRAND_TELEPHONE',
        'STORE_LISTING_URL',
      ]
        .filter((name) => text(name))
        .map((name) => [name, text(name)]),
    ),
  }
}

/** "4433", "4433,4500" or "4433-4438". */
function portsIn(text: string): number[] {
  return text
    .split(/[\s,]+/)
    .filter(Boolean)
    .flatMap((part) => {
      const [first = 0, last = first] = part.split('-').map(Number)
      return Array.from({ length: last - first + 1 }, (_, index) => first + index)
    })
}
