import { type FeatureRules, ruleStep } from '#common/automations/catalogue/featureRules.ts'
import { lacksAny, lacksChoice } from '#common/automations/model/lacks.ts'

const modes = {
  RELATED: ['Related to', 'مرتبط با', 'İlgili'],
  WAITING_ON: ['Waiting on', 'در انتظار', 'Beklenen'],
  BLOCKING: ['Blocking', 'مانعِ', 'Engellenen'],
} as const

const rules = {
  steps: {
    link_task: ruleStep({
      name: ['Link task', 'پیوند دادن تسک', 'Görev bağla'],
      family: 'update',
      order: 60,
      task: 'chosen',
      params: { taskId: 'task', mode: { kind: 'choice', name: ['Relationship', 'ارتباط', 'İlişki'], choices: modes } },
      default: { mode: 'RELATED' },
      sentence({ mode }, { say }) {
        const task = say(['another task', 'تسکی دیگر', 'başka bir görev'])
        if (mode === 'WAITING_ON') return say(['make it wait for {0}', 'وابسته کردن به {0}', 'şunu beklet: {0}'], task)
        return mode === 'BLOCKING'
          ? say(['make it block {0}', 'پیش‌نیاز کردن برای {0}', 'şunu engellet: {0}'], task)
          : say(['link it to {0}', 'پیوند به {0}', 'şuna bağla: {0}'], task)
      },
      lacks: [
        lacksAny(
          ['Choose the task to link.', 'تسکی را که پیوند می‌خورد انتخاب کنید.', 'Bağlanacak görevi seçin.'],
          'taskId',
        ),
        lacksChoice(
          ['Choose a relationship type.', 'نوع رابطه را انتخاب کنید.', 'İlişki türünü seçin.'],
          'mode',
          modes,
        ),
      ],
    }),
    create_linked_task: ruleStep({
      name: ['Create linked task', 'ساختن تسک مرتبط', 'Bağlantılı görev oluştur'],
      family: 'create',
      order: 60,
      params: { title: 'text', listId: { kind: 'list', isOptional: true } },
      sentence: [
        ['create the linked task “{title}”', 'ساخت تسک مرتبط «{title}»', 'bağlantılı “{title}” görevini oluştur'],
        ['create a linked task', 'ساخت تسک مرتبط', 'bağlantılı görev oluştur'],
      ],
    }),
  },
} satisfies FeatureRules
export default rules

declare module '#common/automations/catalogue/featureRules.ts' {
  interface RulesByFeature {
    links: typeof rules
  }
}
