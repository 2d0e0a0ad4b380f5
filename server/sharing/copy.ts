import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} shared this task with you': ['{0} این تسک را با شما به اشتراک گذاشت', '{0} bu görevi sizinle paylaştı'],
  '{0} shared “{1}” with you': ['{0} «{1}» را با شما به اشتراک گذاشت', '{0}, “{1}” öğesini sizinle paylaştı'],
  '{0} asks for access': ['{0} درخواست دسترسی دارد', '{0} erişim istiyor'],
  'You can open “{0}” now': ['اکنون می‌توانید «{0}» را باز کنید', 'Artık “{0}” öğesini açabilirsiniz'],
  'Only an active member of the workspace can own a space.': [
    'فقط عضو فعال ورکاسپیس می‌تواند مالک فضا باشد.',
    'Yalnızca çalışma alanının aktif bir üyesi bir alanın sahibi olabilir.',
  ],
  'Accept the invitation that was mailed to you first.': [
    'نخست دعوت‌نامه‌ای را که برایتان ایمیل شد بپذیرید.',
    'Önce size e-postayla gönderilen daveti kabul edin.',
  ],
  'This person is not in the workspace, and you may not invite guests.': [
    'این شخص در ورکاسپیس نیست و شما اجازهٔ دعوت مهمان ندارید.',
    'Bu kişi çalışma alanında değil ve misafir davet etme izniniz yok.',
  ],
  'Somebody from elsewhere cannot come for an hour.': [
    'کسی که بیرون از ورکاسپیس است نمی‌تواند برای یک ساعت بیاید.',
    'Dışarıdan biri bir saatliğine gelemez.',
  ],
  'Your request for access was denied': ['درخواست دسترسی شما رد شد', 'Erişim isteğiniz reddedildi'],
  'The workspace owner has disabled requests for this action.': [
    'مالک ورکاسپیس درخواست برای این کار را غیرفعال کرده است.',
    'Çalışma alanının sahibi bu işlem için istekleri devre dışı bıraktı.',
  ],
  'The owner of this workspace does not allow public links.': [
    'مالک این ورکاسپیس لینک عمومی را مجاز نکرده است.',
    'Bu çalışma alanının sahibi herkese açık bağlantılara izin vermiyor.',
  ],
  'Somebody has decided this already.': ['کسی پیش‌تر در این باره تصمیم گرفته است.', 'Buna birisi zaten karar verdi.'],
  'This permission is no longer there. Please ask again.': [
    'این اجازه دیگر نیست. لطفاً دوباره درخواست کنید.',
    'Bu izin artık yok. Lütfen yeniden isteyin.',
  ],
  'This access cannot be changed here.': [
    'این دسترسی را نمی‌توان از اینجا تغییر داد.',
    'Bu erişim buradan değiştirilemez.',
  ],
  'Change who reaches the place around it before you open this to everybody.': [
    'پیش از باز کردن این مورد برای همه، دسترسی پوشه یا فضای آن را تغییر دهید.',
    'Bunu herkese açmadan önce içinde bulunduğu klasörün veya alanın erişimini değiştirin.',
  ],
})
