import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'No answer in time: {0}': ['پاسخی به‌موقع داده نشد: {0}', 'Zamanında yanıt verilmedi: {0}'],
  'Not handed on in time: {0}': ['به‌موقع سپرده نشد: {0}', 'Zamanında devredilmedi: {0}'],
  'Not resolved in time: {0}': ['به‌موقع حل نشد: {0}', 'Zamanında çözülmedi: {0}'],
  'The customer was asked something else since, or somebody has confirmed their answer. Please review it again.': [
    'از آن پس چیز دیگری از مشتری پرسیده شده یا کسی پاسخ او را تأیید کرده است. لطفاً دوباره بازبینی کنید.',
    'Müşteriye bu arada başka bir şey soruldu veya yanıtı onaylandı. Lütfen yeniden inceleyin.',
  ],
  'This message is not there any more. Please choose another one.': [
    'این پیام دیگر وجود ندارد. لطفاً پیام دیگری انتخاب کنید.',
    'Bu mesaj artık yok. Lütfen başka birini seçin.',
  ],
  'Service deadline breached': ['مهلت تعهد رعایت نشده است', 'Hizmet süresi aşıldı'],
  'The queue of this ticket has no service targets.': [
    'صف این درخواست هدف زمانی ندارد.',
    'Bu talebin kuyruğunda hizmet hedefi yok.',
  ],
  'The service hours of this ticket have changed too often to renew its targets once more. Resolve it and open it again: it then begins anew.':
    [
      'ساعات خدمت این درخواست آن‌قدر تغییر کرده است که هدف‌های آن دیگر نوسازی نمی‌شود. آن را حل‌شده کنید و دوباره باز کنید تا از نو آغاز شود.',
      'Bu talebin hizmet saatleri çok sık değişti; hedefleri bir kez daha yenilenemez. Talebi çözüp yeniden açın: süre baştan başlar.',
    ],
  'These targets have changed since you reviewed them. Please review them again.': [
    'این هدف‌ها پس از بازبینی شما تغییر کرده است. لطفاً دوباره آن‌ها را بازبینی کنید.',
    'Bu hedefler siz inceledikten sonra değişti. Lütfen yeniden inceleyin.',
  ],
  'This ticket is resolved or closed, so its service time has ended. Open it again first.': [
    'این درخواست حل یا بسته شده و زمان خدمت آن پایان یافته است. ابتدا آن را دوباره باز کنید.',
    'Bu talep çözüldü veya kapandı; hizmet süresi sona erdi. Önce yeniden açın.',
  ],
})
