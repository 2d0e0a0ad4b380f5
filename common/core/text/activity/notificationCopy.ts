import { noticeIn } from '#common/core/text/activity/copy.ts'
import { formatLeaveRange } from '#common/core/text/activity/leave.ts'
import { type Language, normalizeLanguage } from '#common/core/text/language.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'
import { capitalizeWords, addressToWords, isolateText, joinDistinct, preview } from '#common/core/text/plainText.ts'

type Fields = Record<string, unknown>

/** What an inbox item or a push message tells of. */
export interface Notification {
  type?: string | null
  title?: string | null
  message?: unknown
  metadata?: object | null
  chat_message?: object | null
  actorName?: string | null
  actorEmail?: string | null
  language?: string | null
  /** In which it tells of dates, if not in that of the language: "persian". */
  calendar?: string
}

/** What a chat message without words says: "Voice message · 1:05". */
function chatAttachmentPreview(attachments: unknown, language: Language) {
  const [first] = (Array.isArray(attachments) ? attachments : []) as (Fields | null)[]
  if (!first) return ''
  const t = noticeIn(language)
  const type = preview(first.file_type || first.mimeType)
  if (first.attachment_kind === 'voice_note' || type.startsWith('audio/')) {
    const seconds = Math.round(Number(first.duration_ms) / 1000)
    const length = seconds > 0 ? `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}` : ''
    return joinDistinct(t('Voice message'), language === 'fa' ? toPersianDigits(length) : length)
  }
  if (type.startsWith('image/')) return t('Sent a photo')
  if (type.startsWith('video/')) return t('Sent a video')
  const name = preview(first.file_name)
  return name && t('Shared {0}', language === 'fa' ? isolateText(name) : name)
}

function leaveTitle(type: string, actor: string, language: Language) {
  const t = noticeIn(language)
  const who = actor || t('Someone')
  if (type.includes('APPROVED')) return t('Your leave was approved')
  if (/REJECTED|DECLINED/.test(type)) return t('Your leave was declined')
  if (type.includes('CANCEL')) return t('{0} cancelled a leave request', who)
  if (/REQUEST|CREATED|SUBMITTED/.test(type)) return t('{0} requested leave', who)
}

/** Title and text in better words than the notification has, or nothing if its own are good. */
export function improveNotificationCopy(notification: Notification) {
  const language = normalizeLanguage(notification.language, 'en')
  const type = notification.type?.toUpperCase() ?? ''
  const metadata = (notification.metadata ?? {}) as Fields
  const actor = preview(notification.actorName) || capitalizeWords(addressToWords(notification.actorEmail ?? ''))

  if (type.startsWith('ROLLCALL_LEAVE_')) {
    const when = formatLeaveRange({ ...metadata, ...Object(metadata.leave) }, language, {
      calendar: notification.calendar,
    })
    const title = leaveTitle(type.slice('ROLLCALL_LEAVE_'.length), actor, language) ?? preview(notification.title)
    return when && title ? { title, body: preview(joinDistinct(when, metadata.public_reason)) } : undefined
  }

  const message = (notification.chat_message ?? metadata.chat_message ?? metadata) as Fields
  const isChat = type === 'MESSAGE' || type === 'CHAT' || type.startsWith('CHAT_')
  const attached = isChat && chatAttachmentPreview(message.attachments, language)
  if (!attached) return
  const said = preview(message.body_rich) || preview(message.body) || preview(notification.message)
  return { title: actor || preview(notification.title), body: preview(joinDistinct(said, attached)) }
}
