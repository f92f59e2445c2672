import { StringEnum, Type, type Static } from '@feathersjs/typebox'
import { storedPerSite } from '../stored'

/** A one-time code that was sent to an e-mail address or a phone, so that its owner can prove it. */
export const ContactVerification = Type.Object({
  ...storedPerSite,
  data: Type.Object({
    site_uuid: Type.String(),
    user_uuid: Type.String(),
    contact_type: StringEnum(['email', 'phone']),
    /** The `uuid` of the contact's row in the profile. */
    referance_uuid: Type.String(),
    /** Stands before the code in the message and on the screen, and so tells one code from another. */
    prefix_code: Type.Object({ required: Type.Boolean(), code: Type.String({ pattern: '^[A-Z]{3}$' }) }),
    /** Always "": the server keeps only a hash of the code. */
    otp: Type.String(),
    url_link: Type.String(),
    /** Milliseconds since 1970. */
    expiry: Type.Number(),
  }),
  verification_status: StringEnum(['Pending', 'Verified']),
  /** "filed": a demo school has written the code into a file of its server. */
  send_status: StringEnum(['', 'sent', 'filed']),
})
export type ContactVerification = Static<typeof ContactVerification>
