import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { Title } from '#common/crm/foundation/sections.ts'

/** Why we have not handed a message over. */
const messageProblems = {
  TEXTS_CLOSED: [
    'The text messages of this workspace are switched off.',
    'پیامک‌های این ورکاسپیس خاموش است.',
    'Bu çalışma alanında SMS gönderimi kapalı.',
  ],
  LINE_GONE: [
    'Its line sends no texts any more. Choose another one.',
    'خط آن دیگر پیامک نمی‌فرستد. خط دیگری انتخاب کنید.',
    'Bu hattan artık SMS gönderilemiyor. Başka bir hat seçin.',
  ],
  LINE_DEAF: [
    'Its line receives no answers, and so nobody could opt out of marketing. Choose another one.',
    'این خط پاسخ‌ها را دریافت نمی‌کند و مشتری نمی‌تواند پیام‌ها را لغو کند. خط دیگری انتخاب کنید.',
    'Bu hat yanıt alamıyor, kimse “iptal” yazamaz. Tanıtım için başka bir hat seçin.',
  ],
  NO_VOICE: [
    'This provider reads no texts aloud.',
    'این پنل متن را نمی‌خواند.',
    'Bu sağlayıcı sesli mesaj gönderemiyor.',
  ],
  NOT_AGREED: [
    'They have not agreed to such messages.',
    'با چنین پیام‌هایی موافقت نکرده است.',
    'Müşteri bu tür mesajlara izin vermedi.',
  ],
  RECIPIENT_GONE: [
    'The customer, their number or the record is gone or in the archive.',
    'مشتری، شمارهٔ او یا پرونده دیگر نیست یا بایگانی شده است.',
    'Müşteri, numarası veya kayıt silinmiş ya da arşivde.',
  ],
  AUTHOR_GONE: [
    'Whoever has written this may not write about the record any more.',
    'نویسندهٔ این پیام دیگر به این پرونده دسترسی ندارد.',
    'Mesajı yazan kişi artık bu kayda yazamıyor.',
  ],
  OUTDATED: [
    'It could not leave at its time, and may not fit any more.',
    'در زمان خود ارسال نشد و شاید دیگر مناسب نباشد.',
    'Zamanında gönderilemedi ve artık güncel olmayabilir.',
  ],
  CEILING: [
    'As much has left from this line as you allow.',
    'سقف ارسال این خط پر شده است.',
    'Bu hattın gönderim sınırı doldu.',
  ],
  REFUSED: [
    'The service does not let us in with this key.',
    'سرویس با این کلید اجازهٔ ورود نمی‌دهد.',
    'Hesaba girilemiyor: anahtar kabul edilmedi.',
  ],
  UNAVAILABLE: ['The service does not answer.', 'سرویس پاسخ نمی‌دهد.', 'Hizmet yanıt vermiyor.'],
  DISCONNECTED: ['The account is not connected any more.', 'این حساب دیگر متصل نیست.', 'Hesap artık bağlı değil.'],
} satisfies Record<string, Title>
export type MessageProblem = keyof typeof messageProblems

const isKnown = (problem: string): problem is MessageProblem => Object.hasOwn(messageProblems, problem)

/** Why a message was not sent, in somebody's language: what a provider has said stays in its own words. */
export const sayProblem = (problem: string, language: Language) =>
  isKnown(problem) ? pickLanguageText(language, ...messageProblems[problem]) : problem
