import type { ConsentChannel, ConsentPurpose, ConsentStatus } from '#common/crm/consent/consentStatus.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /**
     * What a customer has said of messages to one number or address: one for each profile, channel and purpose. `consentStatus` says what
     * holds, for an opt-out in another profile counts too.
     */
    CrmConsent: {
      customer_id: string
      /** The `normalized_value` of the number or address. It stays when that is taken out of the profile. */
      contact_key: string
      channel: ConsentChannel
      purpose: ConsentPurpose
      status: ConsentStatus
      /** What they have said, when, and in which way. */
      evidence: string
      /** How somebody knows that this person has that number or address, where they have come back after an opt-out. */
      control_evidence?: string | null
      /** When they have said that they want messages again. */
      instructed_at?: string | null
      /** Since when it is permitted. */
      permitted_at?: string | null
      /** When they last opted out. It stays, whatever is noted later. */
      opted_out_at?: string | null
    }
  }
}
