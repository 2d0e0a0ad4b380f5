import type { Tone } from '#client/ui/theme/tones.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import { supportCodeLabels } from '#common/support/labels.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { type Status, statusDisplayLabel, statusKey, statusRawValue } from '#common/tasks/statusVocabulary.ts'

type Labels = readonly [english: string, persian: string, turkish: string]

const toDo = ['neutral', 'To do', 'برای انجام', 'Yapılacak'] as const
const inProgress = ['info', 'In progress', 'در حال انجام', 'Devam Ediyor'] as const

const STATUS_PILL_VOCABULARY = {
  task: {
    todo: toDo,
    to_do: toDo,
    open: ['neutral', 'Open', 'باز', 'Açık'],
    in_progress: inProgress,
    progress: inProgress,
    review: ['automation', 'Review', 'بازبینی', 'İncelemede'],
    done: ['success', 'Done', 'انجام‌شده', 'Tamamlandı'],
    completed: ['success', 'Completed', 'تکمیل‌شده', 'Tamamlandı'],
    blocked: ['danger', 'Blocked', 'مسدود', 'Engellendi'],
    overdue: ['danger', 'Overdue', 'عقب‌افتاده', 'Gecikmiş'],
    due_soon: ['warning', 'Due soon', 'موعد نزدیک', 'Yaklaşan'],
  },
  meeting: {
    scheduled: ['info', 'Scheduled', 'زمان‌بندی‌شده', 'Planlandı'],
    waiting: ['warning', 'Waiting acceptance', 'در انتظار پذیرش', 'Kabul Bekleniyor'],
    accepted: ['success', 'Accepted', 'پذیرفته‌شده', 'Kabul Edildi'],
    live: ['live', 'Live', 'زنده', 'Canlı'],
    ended: ['neutral', 'Ended', 'پایان‌یافته', 'Sona Erdi'],
  },
  automation: {
    active: ['success', 'Active', 'فعال', 'Etkin'],
    paused: ['neutral', 'Paused', 'متوقف', 'Duraklatıldı'],
    failed: ['danger', 'Failed', 'ناموفق', 'Başarısız'],
    running: ['primary', 'Running', 'در حال اجرا', 'Çalışıyor'],
  },
  remote: {
    host_ready: ['remote', 'Host ready', 'میزبان آماده', 'Sunucu Hazır'],
    viewer_joined: ['remote', 'Viewer joined', 'بیننده وارد شد', 'İzleyici Katıldı'],
    takeover_requested: ['warning', 'Takeover requested', 'درخواست کنترل', 'Kontrol İstendi'],
    control_granted: ['success', 'Control granted', 'کنترل داده شد', 'Kontrol Verildi'],
    disconnected: ['danger', 'Disconnected', 'قطع شده', 'Bağlantı Kesildi'],
  },
  vault: {
    locked: ['vault', 'Locked', 'قفل', 'Kilitli'],
    unlocked: ['success', 'Unlocked', 'باز', 'Açık'],
    shared: ['info', 'Shared', 'اشتراک‌گذاری‌شده', 'Paylaşıldı'],
    sensitive: ['warning', 'Sensitive', 'حساس', 'Hassas'],
  },
  support: {
    open: ['primary', ...supportCodeLabels.OPEN],
    in_progress: ['info', ...supportCodeLabels.IN_PROGRESS],
    waiting_customer: ['warning', ...supportCodeLabels.WAITING_CUSTOMER],
    waiting_internal: ['automation', ...supportCodeLabels.WAITING_INTERNAL],
    resolved: ['success', ...supportCodeLabels.RESOLVED],
    closed: ['neutral', ...supportCodeLabels.CLOSED],
  },
} as const satisfies Record<string, Record<string, readonly [Tone, ...Labels]>>

export type StatusDomain = keyof typeof STATUS_PILL_VOCABULARY

/**
 * The tone and the words for the state of something. What its own kind does not know may be a state that tasks have, and
 * else it is called what it is called.
 */
export function statusPillDescriptor(domain: StatusDomain, status: Status, language: Language) {
  const key = statusKey(domain === 'task' ? statusDisplayLabel(status) : statusRawValue(status))
  const find = (domain: StatusDomain) => {
    const entries: Record<string, readonly [Tone, ...Labels]> = STATUS_PILL_VOCABULARY[domain]
    return Object.hasOwn(entries, key) ? entries[key] : undefined
  }
  const entry = find(domain) ?? find('task')
  if (!entry) {
    const neutral = pickLanguageText(language, 'Neutral', 'خنثی', 'Nötr')
    return { tone: 'neutral' as const, label: localizedStatusLabel(status, language) || neutral }
  }
  const [tone, ...labels] = entry
  return { tone, label: pickLanguageText(language, ...labels) }
}
