import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

/** What a refusal is about, in the order in which its English words are looked at: the first that fits counts. */
const reasons: [words: RegExp, persian: string, turkish: string][] = [
  [
    /changed while|status changed|stale|expected revision|refresh and try again/i,
    'اطلاعات در همین زمان تغییر کرده است. صفحه را تازه‌سازی کنید و دوباره تلاش کنید.',
    'Bilgiler bu esnada değişti. Sayfayı yenileyip tekrar deneyin.',
  ],
  [
    /storage limit|quota|storage capacity|exceeds.*storage/i,
    'سقف فضای ذخیره‌سازی مشترک کافی نیست. میزان مصرف یا سقف ذخیره‌سازی را بررسی کنید.',
    'Paylaşılan depolama alanı sınırı yetersiz. Kullanımı veya depolama sınırını kontrol edin.',
  ],
  [
    /read[- ]only|suspend|terminated|cannot be updated in its current state|must be active/i,
    'این تعامل اکنون فقط‌خواندنی یا غیرفعال است و این تغییر قابل انجام نیست.',
    'Bu etkileşim şu anda salt okunur veya devre dışı, bu değişiklik yapılamaz.',
  ],
  [
    /expired|already used/i,
    'این مورد منقضی شده یا قبلاً استفاده شده است. صفحه را تازه‌سازی کنید و دوباره تلاش کنید.',
    'Bu öğenin süresi doldu veya zaten kullanıldı. Sayfayı yenileyip tekrar deneyin.',
  ],
  [
    /at least one.*admin|keep at least one|last.*admin/i,
    'برای این ورکاسپیس باید دست‌کم یک ادمین تعامل باقی بماند.',
    'Bu çalışma alanı için en az bir etkileşim yöneticisi kalmalıdır.',
  ],
  [
    /permission|forbidden|not allowed|only .* can|do not have access|cannot access/i,
    'برای انجام این کار دسترسی لازم را ندارید.',
    'Bu işlemi gerçekleştirmek için gerekli izniniz yok.',
  ],
  [
    /not found|was not found|does not exist/i,
    'این مورد پیدا نشد یا دیگر در دسترس نیست.',
    'Bu öğe bulunamadı veya artık kullanılamıyor.',
  ],
  [
    /blocked|requests.*disabled|not accepting/i,
    'ورکاسپیس مقصد این درخواست را نمی‌پذیرد یا ارتباط را مسدود کرده است.',
    'Hedef çalışma alanı bu isteği kabul etmiyor veya bağlantıyı engelledi.',
  ],
  [
    /too many|rate limit|try again later/i,
    'تعداد درخواست‌ها بیش از حد مجاز است. کمی بعد دوباره تلاش کنید.',
    'İstek sayısı sınırı aştı. Lütfen biraz sonra tekrar deneyin.',
  ],
  [
    /required|must select|must include|invalid|cannot be empty/i,
    'اطلاعات لازم کامل یا معتبر نیست. فیلدهای مشخص‌شده را بررسی کنید.',
    'Gerekli bilgiler eksik veya geçersiz. Belirtilen alanları kontrol edin.',
  ],
  [
    /network|failed to fetch|load failed|connection|timeout/i,
    'ارتباط با سرور برقرار نشد. اتصال خود را بررسی کنید و دوباره تلاش کنید.',
    'Sunucuyla bağlantı kurulamadı. Bağlantınızı kontrol edip tekrar deneyin.',
  ],
]

interface Failure {
  message?: string
  response?: { data?: { message?: string; error?: string } | null } | null
}

/** What the server has said, or the browser. */
function interactionErrorMessage(error: unknown) {
  const { message, response } = (error ?? {}) as Failure
  return (response?.data?.message ?? response?.data?.error ?? message ?? '').trim()
}

/** Why a step between two workspaces has failed, in the person's language. */
export function interactionErrorText(error: unknown, language: Language = 'en') {
  const message = interactionErrorMessage(error)
  if (language === 'fa' && /[\u0600-\u06FF]/.test(message)) return message
  const [, persian, turkish] = reasons.find(([words]) => words.test(message)) ?? []
  if (persian && turkish) return pickLanguageText(language, message, persian, turkish)
  const unknown = [
    'Please try again.',
    'عملیات انجام نشد. اطلاعات را بررسی کنید و دوباره تلاش کنید.',
    'İşlem gerçekleştirilemedi. Lütfen bilgileri kontrol edip tekrar deneyin.',
  ] as const
  const fallback = pickLanguageText(language, ...unknown)
  // What no words above fit may still have come with its own translation.
  const text = requestErrorText(error, language, fallback)
  return language === 'fa' && text === message ? fallback : text
}
