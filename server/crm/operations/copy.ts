import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'No answer in time: {0}': ['پاسخی به‌موقع داده نشد: {0}', 'Zamanında yanıt verilmedi: {0}'],
  'Not handed on in time: {0}': ['به‌موقع به کسی سپرده نشد: {0}', 'Zamanında devredilmedi: {0}'],
  'Not resolved in time: {0}': ['به‌موقع حل نشد: {0}', 'Zamanında çözülmedi: {0}'],
  'The customer was asked something else since, or somebody has confirmed their answer. Please review it again.': [
    'در این میان چیز دیگری از مشتری پرسیده شده یا کسی پاسخ او را ثبت کرده است. لطفاً دوباره بررسی کنید.',
    'Müşteriye bu arada başka bir şey soruldu veya yanıtı zaten işaretlendi. Lütfen yeniden bakın.',
  ],
  'This message is not there any more. Please choose another one.': [
    'این پیام دیگر وجود ندارد. لطفاً پیام دیگری انتخاب کنید.',
    'Bu mesaj silinmiş. Başka birini seçin.',
  ],
  'Service deadline breached': ['مهلت تعهد رعایت نشده است', 'Süre aşıldı'],
  'The queue of this ticket has no service targets.': [
    'صف این درخواست مهلتی ندارد.',
    'Bu talebin kuyruğunda yanıt ve çözüm süresi belirlenmemiş.',
  ],
  'The service hours of this ticket have changed too often to renew its targets once more. Resolve it and open it again: it then begins anew.':
    [
      'ساعت کاری این درخواست آن‌قدر تغییر کرده که مهلت‌ها را دیگر نمی‌توان دوباره تعیین کرد. درخواست را حل‌شده کنید و دوباره باز کنید تا از نو آغاز شود.',
      'Bu talebin süreleri çok sık yenilendi. Talebi çözüp yeniden açın, süre baştan başlar.',
    ],
  'These targets have changed since you reviewed them. Please review them again.': [
    'در این میان این مهلت‌ها تغییر کرده است. لطفاً دوباره بررسی کنید.',
    'Süreler bu arada değişti. Lütfen yeniden bakın.',
  ],
  'This ticket is resolved or closed, so its service time has ended. Open it again first.': [
    'این درخواست حل یا بسته شده و شمارش زمان آن پایان یافته است. ابتدا آن را دوباره باز کنید.',
    'Bu talep çözüldü veya kapandı, süresi artık işlemiyor. Önce yeniden açın.',
  ],
})
