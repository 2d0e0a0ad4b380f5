/*
 * Lists what an app contributes to the rest of the product, from a fixed table keyed by the app's
 * id. Entries that depend on a page are dropped when that page is not registered, and with nothing
 * left no list is drawn. Both the catalogue card and the preview dialog use it, so they show the
 * same points for an app.
 */
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaPuzzle } from '#client/ui/icons/RiridaPuzzle.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

interface IntegrationFeature {
  /**
   * The order matters: the tuple is spread into pickLanguageText below, which is given English,
   * Persian and Turkish in this order elsewhere too. Its fixed length lets the compiler notice a
   * forgotten translation.
   */
  text: readonly [english: string, persian: string, turkish: string]
  /** Beside the app itself, this takes another part of the product. */
  page?: string
}

/** What an app adds to the others. */
const APP_INTEGRATION_FEATURES: Record<string, readonly IntegrationFeature[] | undefined> = {
  office: [
    {
      text: [
        'Configured numbering in task custom fields',
        'شماره‌گذاری تنظیم‌شده در فیلدهای سفارشی تسک',
        'Görevlerin ek alanlarında yapılandırılmış numaralandırma',
      ],
    },
    {
      text: [
        'Forms and processes connected to tasks',
        'اتصال فرم‌ها و فرایندها به تسک‌ها',
        'Görevlere bağlı formlar ve süreçler',
      ],
      page: 'Forms',
    },
    {
      text: [
        'HR and approval notifications in Tasks Inbox',
        'اعلان‌های منابع انسانی و تأییدها در صندوق ورودی تسک‌ها',
        'Görev gelen kutusunda İK ve onay bildirimleri',
      ],
      page: 'Attendance',
    },
  ],
  crm: [
    { text: ['Customer records linked to tasks', 'اتصال سوابق مشتری به تسک‌ها', 'Görevlere bağlı müşteri kayıtları'] },
    {
      text: ['CRM events in automation', 'رویدادهای CRM در اتوماسیون', 'Otomasyonda CRM olayları'],
      page: 'Automations',
    },
  ],
  email: [
    {
      text: ['Email actions in automation', 'اقدام ارسال ایمیل در اتوماسیون', 'Otomasyonda e-posta işlemleri'],
      page: 'Automations',
    },
  ],
  calendar: [{ text: ['Task calendar events', 'رویدادهای تقویم تسک‌ها', 'Görev takvim etkinlikleri'] }],
  clips: [
    {
      text: [
        'Clips in automation and conversations',
        'کلیپ‌ها در اتوماسیون و گفتگوها',
        'Otomasyon ve konuşmalarda klipler',
      ],
      page: 'Automations',
    },
  ],
  vault: [
    {
      text: ['Vault events in automation', 'رویدادهای صندوق اطلاعات در اتوماسیون', 'Otomasyonda kasa olayları'],
      page: 'Automations',
    },
  ],
  meet: [
    {
      text: ['Meeting invitations in Inbox', 'دعوت‌نامه جلسات در صندوق ورودی', 'Gelen kutusunda toplantı davetleri'],
    },
  ],
}

/** What an app adds to those that are there. */
export function IntegrationFeatures({ app }: { app: string }) {
  const { language } = useLanguage()
  // An app without an entry, such as 'chat', counts as having no features. An entry without a page
  // always stays. For 'office' with Forms registered but not Attendance, the first two of the
  // three points remain.
  const features = (APP_INTEGRATION_FEATURES[app] ?? []).filter(({ page }) => !page || hasPage(page))
  // Leaves out the list altogether, since an empty one would still take up a gap in the card and
  // mean nothing to a screen reader.
  if (!features.length) return null
  // The English text is the key of each item, so it has to be unique within an app.
  return (
    <ul className="flex flex-col gap-xs text-muted">
      {features.map(({ text }) => (
        <li key={text[0]} className="flex gap-sm">
          <RiridaPuzzle size={16} aria-hidden className="mt-[2px] flex-none" />
          {pickLanguageText(language, ...text)}
        </li>
      ))}
    </ul>
  )
}
