import type { MessageTemplateVariable } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import type { MessageTemplatePurpose } from '#common/crm/messaging/templates/records.ts'

/** What a ceiling counts: whatever leaves, or the text messages that are made of it. */
export const CEILING_UNITS = ['SUBMISSION_ATTEMPTS', 'SMS_PARTS'] as const
export type CeilingUnit = (typeof CEILING_UNITS)[number]

/**
 * NATIVE_TEXT_PROJECTION: the text itself leaves. PROVIDER_PATTERN: the provider has it, and gets what stands in its gaps. PROVIDER_VOICE: the
 * provider reads it aloud on the phone.
 */
export const DELIVERY_MODES = ['NATIVE_TEXT_PROJECTION', 'PROVIDER_PATTERN', 'PROVIDER_VOICE'] as const
export type DeliveryMode = (typeof DELIVERY_MODES)[number]

export const MOST_CEILINGS = 100
export const MOST_PATTERNS = 100

declare module '#common/core/records.ts' {
  interface Records {
    /** So much may leave from a line for one purpose, from one instant to another. */
    SmsCeiling: {
      panel_id: string
      /** Rises with what people change, and not with what leaves. */
      revision: number
      senderLine: string
      purpose: MessageTemplatePurpose
      unit: CeilingUnit
      ceiling: number
      startsAt: string
      endsAt: string
      enabled: boolean
      /** Why. */
      evidence: string
      used: number
    }
    /** A template that a provider has approved under an id of his own. */
    SmsPattern: {
      panel_id: string
      template_version_id: string
      /** Nothing if it is read aloud: the provider approves no such texts. */
      providerPatternId: string
      senderLine: string
      purpose: MessageTemplatePurpose
      locale: string
      /** In the order in which the provider takes them. */
      variables: MessageTemplateVariable[]
      deliveryMode: DeliveryMode
      evidence: string
    }
  }
}
