import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FocusAttentionDecision, FocusRules } from '#common/focus/focusRules.ts'
import type { FocusSettings, FocusState } from '#common/focus/focusState.ts'
import type { FocusPolicy } from '#common/focus/policy.ts'
import type { NotificationChannel } from '#common/notifications/settings.ts'

export interface FocusChange {
  /** "save" also changes the session that runs. */
  action: 'start' | 'save' | 'extend' | 'end'
  /** Of the state that the person has seen. */
  revision: number
  rules?: FocusRules
  settings?: Partial<FocusSettings>
  /** Null: until the person ends it. */
  minutes?: number | null
  profileId?: string | null
}

export const getFocusState = read<(input: object) => FocusState>({ isAccountWide: true, staleIfError: false })
export const changeFocus = change<(input: FocusChange) => FocusState>({ cooldownMs: 0, isDirect: true })

export interface FocusPreview {
  allowed: boolean
  /** "settings": the person wants to hear nothing of this in this way. "unavailable": it can not reach them there. */
  reason: FocusAttentionDecision['reason'] | 'settings' | 'unavailable'
  /** When it would go out, if not at once. */
  deliveryAt?: string
}

/** Says what would become of a notification that the caller already has, if it came while these rules hold. */
export const previewFocus = read<
  (input: { itemId: string; channel: Exclude<NotificationChannel, 'inApp'>; rules: FocusRules }) => FocusPreview
>({
  isDirect: true,
})

export interface FocusAvailability {
  /** Whether the person focuses now. For a call, also whether they have their quiet hours. */
  active: boolean
  /** What the caller writes reaches them all the same. */
  allowed?: boolean
  endsAt?: string | null
  canNotifyAnyway?: boolean
  requireReason?: boolean
}

/** Whether a colleague focuses, for somebody who is about to write to them in a conversation, or to call them there. */
export const getFocusAvailability = read<
  (input: { channelId: string; recipientEmail: string; isCall?: boolean }) => FocusAvailability
>({
  isDirect: true,
})

/** Has a message of the caller reach somebody who focuses. */
export const notifyAnyway = change<
  (input: { messageId: string; recipientEmail: string; reason: string }) => { ok: true }
>({ isDirect: true })

export const saveFocusPolicy = change<(input: { policy: FocusPolicy; revision?: string }) => RecordOf<'FocusPolicy'>>()
