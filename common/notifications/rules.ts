import { type FeatureRules, ruleStep } from '#common/automations/catalogue/featureRules.ts'
import { lacksAny } from '#common/automations/model/lacks.ts'

const family = 'notify'
const noRecipient = lacksAny(
  ['Choose at least one recipient.', 'حداقل یک گیرنده انتخاب کنید.', 'En az bir alıcı seçin.'],
  'emailsText',
)

const rules = {
  families: { notify: { name: ['Notify', 'خبر بده', 'Bildir'], icon: 'bell', order: 10 } },
  steps: {
    notify_assignee: ruleStep({
      name: ['Notify assignee', 'خبر دادن به مسئول', 'Atanana bildir'],
      family,
      sentence: ['notify the assignee', 'خبر دادن به مسئول', 'atanan kişiye bildir'],
    }),
    notify_followers: ruleStep({
      name: ['Notify followers', 'خبر دادن به دنبال‌کنندگان', 'Takipçilere bildir'],
      family,
      sentence: ['notify the followers', 'خبر دادن به دنبال‌کنندگان', 'takipçilere bildir'],
    }),
    notify_creator: ruleStep({
      name: ['Notify creator', 'خبر دادن به سازنده', 'Oluşturana bildir'],
      family,
      sentence: ['notify the creator', 'خبر دادن به سازنده', 'oluşturana bildir'],
    }),
    notify_people: ruleStep({
      name: ['Notify people', 'خبر دادن به افراد', 'Kişilere bildir'],
      family,
      task: 'free',
      params: { emailsText: 'peopleLines', message: { kind: 'text', isOptional: true } },
      sentence: ['notify {emailsText}', 'خبر دادن به {emailsText}', 'şu kişilere bildir: {emailsText}'],
      lacks: [noRecipient],
    }),
    send_email: ruleStep({
      name: ['Send email', 'فرستادن ایمیل', 'E-posta gönder'],
      family,
      order: 60,
      app: 'email',
      task: 'free',
      params: {
        emailsText: 'peopleLines',
        subject: { kind: 'text', name: ['Subject', 'موضوع', 'Konu'] },
        message: 'text',
      },
      sentence: ['send an email to {emailsText}', 'فرستادن ایمیل به {emailsText}', 'e-posta gönder: {emailsText}'],
      lacks: [noRecipient],
    }),
  },
} satisfies FeatureRules
export default rules

declare module '#common/automations/catalogue/featureRules.ts' {
  interface RulesByFeature {
    notifications: typeof rules
  }
}
