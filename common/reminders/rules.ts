import { type FeatureRules, ruleStep } from '#common/automations/catalogue/featureRules.ts'
import type { Words } from '#common/core/text/words.ts'

const rules = {
  steps: {
    create_reminder: ruleStep({
      name: ['Create reminder', 'ساختن یادآور', 'Hatırlatıcı oluştur'],
      family: 'notify',
      task: 'free',
      params: { title: { kind: 'text', isOptional: true }, days: 'number' },
      default: { days: 1 },
      mend: ({ days }) => (Number(days) ? {} : { days: 1 }),
      sentence: [
        [
          'set a reminder “{title}” in {days} day{s}',
          'یادآوری «{title}» {days} روز دیگر',
          '{days} gün sonra “{title}” hatırlatıcısı kur',
        ],
        ['set a reminder in {days} day{s}', 'یادآوری {days} روز دیگر', '{days} gün sonrasına hatırlatıcı kur'],
      ],
    }),
    send_reminder_later: ruleStep({
      name: ['Send a reminder later', 'فرستادن یادآور در آینده', 'Daha sonra hatırlat'],
      family: 'notify',
      params: { hours: 'number', days: 'number' },
      mend: ({ hours, days }) => (Number(hours) || Number(days) ? {} : { hours: 1 }),
      sentence({ hours = 1, days }, { say }) {
        const count = Number(days) || Number(hours) || 0
        const words: Words = Number(days)
          ? ['send a reminder {0} day{1} later', 'فرستادن یادآور پس از {0} روز', '{0} gün sonra hatırlat']
          : ['send a reminder {0} hour{1} later', 'فرستادن یادآور پس از {0} ساعت', '{0} saat sonra hatırlat']
        return say(words, count, count === 1 ? '' : 's')
      },
    }),
  },
} satisfies FeatureRules
export default rules

declare module '#common/automations/catalogue/featureRules.ts' {
  interface RulesByFeature {
    reminders: typeof rules
  }
}
