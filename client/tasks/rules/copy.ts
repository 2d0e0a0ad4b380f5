/*
 * Holds the texts for the questions and errors about letting somebody into a task, with some names
 * of task fields. The English wording is itself the key, and the two entries beside it are Persian
 * and Turkish, in that order. `sharedTaskAccess.ts` takes its texts through `textIn` with a
 * language, since it asks its questions outside of any component. Because keys are whole
 * sentences, rewording one here means rewording it in the call too. The two sentences about a
 * person whose access is denied or could not be checked also stand in `errors.ts`, and have to
 * stay equal letter by letter for a lookup by message to find them.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Placeholders are filled by position: in the access questions {0} is the task's title and {1} the
 * role. The role is a translated phrase of its own, so each translation has to read well with all
 * three of them in that spot. For a task "Tent" and a follower, the English question becomes "Do
 * you want to add them to Notify?", and the Turkish one puts "bildirimlere" before its verb. A
 * task without a title is called "this task" instead. A translation may move its placeholders to
 * wherever its grammar wants them, but their numbers must keep their meaning.
 */
export const { useText, textIn } = defineCopy({
  ', ': ['، ', ', '],
  'Tracked time': ['زمان ثبت‌شده', 'Takip edilen süre'],
  'Task type': ['نوع تسک', 'Görev türü'],
  'End date': ['تاریخ پایان', 'Tamamlanma tarihi'],
  Followers: ['دنبال‌کنندگان', 'Takipçiler'],
  'Time estimate': ['زمان تخمینی', 'Tahmini süre'],
  Location: ['مکان', 'Konum'],

  'this task': ['این تسک', 'bu görev'],
  'as an assignee': ['به‌عنوان مسئول', 'atanan olarak'],
  'to Notify': ['به بخش اعلان‌ها', 'bildirimlere'],
  'in this activity': ['در این فعالیت', 'bu aktivitede'],
  'Share “{0}”?': ['اشتراک‌گذاری «{0}»؟', '“{0}” paylaşılsın mı?'],
  'Add person to “{0}”?': ['افزودن کاربر به «{0}»؟', 'Kişi “{0}” görevine eklensin mi?'],
  'This User is an Intern': ['این کاربر کارآموز است', 'Bu kullanıcı stajyerdir'],
  'This person can access “{0}” but not its Space directly. Do you want to add them {1}? This will not grant access to the whole Space.':
    [
      'این کاربر به «{0}» دسترسی دارد، اما به فضای آن دسترسی مستقیم ندارد. می‌خواهید او را {1} اضافه کنید؟ این کار دسترسی به کل فضا نمی‌دهد.',
      'Bu kullanıcı “{0}” görevine erişebilir ancak alanına doğrudan erişimi yoktur. Onu {1} eklemek istiyor musunuz? Bu işlem tüm alana erişim vermez.',
    ],
  "We couldn't verify this person's access to “{0}”. Do you want to add them {1}? They will receive task-only access if needed, not access to the whole Space.":
    [
      'دسترسی این کاربر به «{0}» بررسی نشد. می‌خواهید او را {1} اضافه کنید؟ در صورت نیاز فقط دسترسی به همین تسک داده می‌شود، نه کل فضا.',
      'Bu kullanıcının “{0}” görevine erişimi doğrulanamadı. Onu {1} eklemek istiyor musunuz? Gerekirse yalnızca bu göreve erişim verilir, tüm alana değil.',
    ],
  "This person doesn't have access to “{0}”. Do you want to add them {1}? Confirming gives them access only to this task and does not grant access to the whole Space.":
    [
      'این کاربر به «{0}» دسترسی ندارد. می‌خواهید او را {1} اضافه کنید؟ پس از تأیید فقط به همین تسک دسترسی می‌گیرد و دسترسی کل فضا تغییر نمی‌کند.',
      'Bu kullanıcının “{0}” görevine erişimi yok. Onu {1} eklemek istiyor musunuz? Onaylandığında yalnızca bu göreve erişim alır ve tüm alanın erişimi değişmez.',
    ],
  "This user doesn't have access to “{0}”. Do you want to share this task with them? After you confirm, it will appear in their Shared with me and they will receive “Task {0} Shared with you” in Inbox.":
    [
      'این کاربر به «{0}» دسترسی ندارد. می‌خواهید این تسک را با او به اشتراک بگذارید؟ پس از تأیید، تسک در Shared with me او نمایش داده می‌شود و اعلان «Task {0} Shared with you» را دریافت می‌کند.',
      'Bu kullanıcının “{0}” görevine erişimi yok. Bu görevi onunla paylaşmak istiyor musunuz? Onayladıktan sonra Benimle Paylaşılanlar listesinde görünecektir.',
    ],
  'This person can open “{0}” already. After you confirm, it will appear in their Shared with me.': [
    'این شخص همین حالا هم می‌تواند «{0}» را باز کند. پس از تأیید، تسک در بخش «اشتراک‌گذاری‌شده با من» او نمایش داده می‌شود.',
    'Bu kişi “{0}” görevini zaten açabiliyor. Onayladıktan sonra Benimle Paylaşılanlar listesinde görünecektir.',
  ],
  'Add assignee': ['افزودن مسئول', 'Atanan ekle'],
  'Add to Notify': ['افزودن به اعلان‌ها', 'Bildirimlere ekle'],
  'Share task': ['اشتراک‌گذاری', 'Görevi paylaş'],
  'This person cannot access this task. Ask its owner or an administrator to share it with them first.': [
    'این شخص به تسک دسترسی ندارد. از مالک یا مدیر بخواهید ابتدا تسک را با او به اشتراک بگذارد.',
    'Bu kişi bu göreve erişemiyor. Önce sahibinden veya bir yöneticiden görevi onunla paylaşmasını isteyin.',
  ],
  "We couldn't check this person's task access. Your update is kept; try again.": [
    'بررسی دسترسی این شخص انجام نشد. متن فعالیت حفظ شده است؛ دوباره تلاش کنید.',
    'Bu kişinin görev erişimi kontrol edilemedi. Güncellemeniz saklandı; tekrar deneyin.',
  ],
})
