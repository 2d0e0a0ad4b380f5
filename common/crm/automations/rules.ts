/*
 * Declares what automation rules can do with the CRM: which events start them, which filters
 * narrow an event down, which facts conditions may ask for, and which steps change a record or
 * write to its customer. The labels stand in the order English, Persian, Turkish. Filters are
 * plain objects that compare a wanted value with the context of an event, while the facts come
 * ready from `crmFacts`, and `factsAbout` picks those that fit each event. All of it is gathered
 * in `rules`, which is exported and also registered as a type, so that its keys are known to the
 * shared catalogue.
 */
import {
  type FeatureRules,
  type RuleEvent,
  type RuleFilter,
  ruleStep,
} from '#common/automations/catalogue/featureRules.ts'
import { lacksAny } from '#common/automations/model/lacks.ts'
import type { Words } from '#common/core/text/words.ts'
import { crmFacts, factsAbout } from '#common/crm/automations/fieldFacts.ts'
import { recordKindLabel, recordStatusLabel, TICKET_STATUSES } from '#common/crm/records/recordLabels.ts'
import { CRM_RECORD_KINDS, type CrmRecordKind } from '#common/crm/records/records.ts'

/**
 * Makes a map from each value to its three labels, as choices of a filter need them. `labelOf` is
 * asked once for each language, and the order en, fa, tr has to stay, because `Words` tells
 * languages apart by position alone. The cast is needed since the inner array would otherwise be
 * inferred as `string[]`.
 */
const choicesOf = <Value extends string>(
  values: readonly Value[],
  labelOf: (value: Value, language: 'en' | 'fa' | 'tr') => string,
) =>
  Object.fromEntries(
    values.map(value => [value, [labelOf(value, 'en'), labelOf(value, 'fa'), labelOf(value, 'tr')] as Words]),
  )

/**
 * Narrows a filter value of unknown type to a record kind by comparing it with the list itself, so
 * a kind added to `CRM_RECORD_KINDS` is accepted here too. Nothing, or a word outside the list,
 * gives false.
 */
const isKind = (kind: unknown): kind is CrmRecordKind => CRM_RECORD_KINDS.some(each => each === kind)

const recordKind: RuleFilter = {
  kind: 'choice',
  name: ['Kind', 'نوع', 'Tür'],
  join: ['of the kind', 'از نوع', 'türü:'],
  sentence: ['({0})', '({0})', '({0})'],
  choices: choicesOf(CRM_RECORD_KINDS, recordKindLabel),
  // `wanted` is what the rule has chosen, `context` what the event brought along. The comparison
  // is strict: an event without `record_kind` does not pass when a kind is wanted.
  passes: (wanted, { context }) => context.record_kind === wanted,
}
const stageId: RuleFilter = {
  kind: 'stage',
  name: ['Stage', 'مرحله', 'Aşama'],
  join: [':', ':', ':'],
  sentence: ['“{0}”', '«{0}»', '“{0}”'],
  // Compares ids, not names, so a stage may be renamed without changing what passes here.
  passes: (wanted, { context }) => context.stage_id === wanted,
}
const toStatus: RuleFilter = {
  kind: 'choice',
  name: ['Status', 'وضعیت', 'Durum'],
  join: [':', ':', ':'],
  sentence: ['“{0}”', '«{0}»', '“{0}”'],
  choices: choicesOf(TICKET_STATUSES, recordStatusLabel),
  // Looks at the status that the event carries in its context, so a rule for one status passes
  // over changes to another.
  passes: (wanted, { context }) => context.record_status === wanted,
}
const queueId: RuleFilter = {
  kind: 'queue',
  name: ['Queue', 'صف', 'Kuyruk'],
  join: ['in the queue', 'در صف', 'kuyruk:'],
  sentence: ['in {0}', 'در {0}', '{0} kuyruğunda'],
  // Stands beside `toStatus` on the same ticket event, and reads another key of the context, so
  // the two can be judged independently.
  passes: (wanted, { context }) => context.queue_id === wanted,
}
/**
 * What the events below have in common. Each spreads it first, so a key written after the spread
 * would win over the one from here. `satisfies` checks the part against `RuleEvent` though
 * required keys such as `name` are still absent.
 */
const event = {
  family: 'crm',
  app: 'crm',
  variables: ['record.title', 'record.status', 'record.amount', 'record.owner', 'record.url', 'customer.name'],
} satisfies Partial<RuleEvent>
/**
 * The key has to be the one under which the event lists its filter, `stageId`. Only the onboarding
 * event uses this; for `crm.deal.stage_changed` the stage may be left open.
 */
const chooseStage = lacksAny(['Choose the stage.', 'مرحله را انتخاب کنید.', 'Aşamayı seçin.'], 'stageId')

/**
 * Several keys are tied together by name: `default`, `oneFor` and `lacks` name filters or
 * parameters, and placeholders such as `{subject}` name parameters of their step. Whoever renames
 * one has to rename the others.
 */
const rules = {
  families: { crm: { name: ['Customers', 'مشتریان', 'Müşteriler'], icon: 'people', order: 105 } },
  events: {
    'crm.record.created': {
      ...event,
      order: 10,
      icon: 'plus',
      name: ['New CRM record', 'پروندهٔ تازه‌ای ساخته شد', 'Yeni CRM kaydı'],
      facts: [],
      // The facts depend on the kind chosen in the filter, which is why `facts` is empty. With
      // `DEAL` the names begin with `deal.`, `record.own_` or `customer.`. Without a valid kind,
      // `CUSTOMER` leaves out those that belong to one kind of record.
      factsFor: ({ recordKind: kind }) => factsAbout(isKind(kind) ? kind : 'CUSTOMER'),
      filters: { recordKind },
      default: { recordKind: 'LEAD' },
    },
    'crm.deal.stage_changed': {
      ...event,
      order: 20,
      icon: 'route',
      name: ['Deal enters a stage', 'فرصت وارد مرحله‌ای شد', 'Fırsat bir aşamaya geçti'],
      facts: factsAbout('DEAL'),
      filters: { stageId },
    },
    'crm.deal.onboarding': {
      ...event,
      order: 30,
      icon: 'approved',
      name: [
        'Deal is first won (onboarding plan)',
        'فرصت نخستین بار موفق شد (شروع همکاری)',
        'Fırsat ilk kez kazanıldı (başlangıç planı)',
      ],
      facts: factsAbout('DEAL'),
      filters: { stageId },
      lacks: [chooseStage],
      isOnce: true,
      oneFor: 'stageId',
      allows: [
        [
          'An onboarding plan only creates tasks.',
          'برنامهٔ شروع همکاری فقط تسک می‌سازد.',
          'Bir başlangıç planı yalnızca görev oluşturur.',
        ],
        ['create_task'],
      ],
    },
    'crm.ticket.status_changed': {
      ...event,
      order: 40,
      icon: 'flag',
      name: ['Ticket reaches a status', 'درخواست به وضعیتی رسید', 'Talebin durumu değişti'],
      facts: factsAbout('TICKET'),
      filters: { toStatus, queueId },
    },
    'crm.lead.enrolled': {
      ...event,
      order: 45,
      icon: 'route',
      name: [
        'Somebody enrols a lead (sequence)',
        'کسی پیگیری سرنخی را شروع می‌کند (زنجیره)',
        'Biri bir adayı takibe ekledi (otomatik takip)',
      ],
      facts: factsAbout('LEAD'),
      actsAs: ['whoever enrols the lead', 'کسی که پیگیری را شروع می‌کند', 'adayı ekleyen kişi'],
      isEnrolled: true,
    },
    'crm.ticket.macro_requested': {
      ...event,
      order: 50,
      icon: 'play',
      name: [
        'Somebody applies it to a ticket (macro)',
        'کسی آن را روی درخواستی اجرا می‌کند (ماکرو)',
        'Biri bunu bir talebe uyguladı (hazır işlem)',
      ],
      facts: factsAbout('TICKET'),
      actsAs: ['whoever applies it', 'کسی که آن را اجرا می‌کند', 'bunu uygulayan kişi'],
    },
  },
  facts: crmFacts,
  steps: {
    update_property: ruleStep({
      name: ['Update a property', 'به‌روز کردن یک ویژگی', 'Bir alanı değiştir'],
      family: 'crm',
      app: 'crm',
      icon: 'tag',
      task: 'free',
      params: {
        property: { kind: 'property', name: ['Property', 'ویژگی', 'Alan'] },
        operation: {
          kind: 'choice',
          name: ['Change', 'تغییر', 'Değişiklik'],
          choices: {
            SET: ['to', 'به', 'şuna'],
            CLEAR: ['to nothing', 'خالی شود', 'boşalt'],
            CURRENT_DATE: ['to the current date', 'به تاریخ امروز', 'bugünün tarihi'],
          },
        },
        value: { kind: 'value', isWanted: ({ operation = 'SET' }) => operation === 'SET' },
      },
      default: { operation: 'SET' },
      // A function rather than a template, since the wording depends on the operation and only one
      // of the three cases mentions the value.
      sentence: ({ operation }, { say, name }) => {
        if (operation === 'CLEAR') return say(['clear {0}', 'پاک کردن {0}', '{0} alanını boşalt'], name('property'))
        if (operation === 'CURRENT_DATE')
          return say(
            ['set {0} to the current date', 'تاریخ امروز در {0}', '{0} alanına bugünün tarihini yaz'],
            name('property'),
          )
        // Also reached when no operation is given, which agrees with `isWanted` and `lacks`, where
        // a missing one counts as `SET`. For these, 0 and false are values like others, while an
        // empty text or an empty list still lacks one.
        return say(['set {0} to {1}', 'تغییر {0} به {1}', '{0} alanına {1} yaz'], name('property'), name('value'))
      },
      lacks: [
        lacksAny(['Choose the property.', 'ویژگی را انتخاب کنید.', 'Alanı seçin.'], 'property'),
        [
          ['Enter the value of the property.', 'مقدار ویژگی را وارد کنید.', 'Alana ne yazılacağını girin.'],
          ({ operation = 'SET', value }) =>
            operation === 'SET' &&
            (value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length)),
        ],
      ],
    }),
    email_customer: ruleStep({
      name: ['Queue an email', 'فرستادن ایمیل', 'E-posta gönder'],
      family: 'crm',
      app: 'crm',
      task: 'free',
      writesToCustomer: true,
      params: {
        subject: { kind: 'text', name: ['Subject', 'موضوع', 'Konu'] },
        message: 'text',
        purpose: {
          kind: 'choice',
          name: ['Purpose', 'نوع', 'Ne için'],
          choices: {
            SERVICE: ['Service replies', 'پاسخ‌های خدمات', 'Hizmet mesajları'],
            MARKETING: ['Marketing', 'بازاریابی', 'Tanıtım'],
          },
          isExtra: true,
        },
        /** Without one, it leaves from one that several people share, or else from that of its person. */
        mailbox: {
          kind: 'mailbox',
          name: ['Mailbox', 'صندوق ایمیل', 'Posta kutusu'],
          isOptional: true,
          isExtra: true,
        },
      },
      default: { purpose: 'SERVICE' },
      sentence: ['write “{subject}” to the customer', 'نوشتن «{subject}» به مشتری', 'müşteriye “{subject}” yaz'],
      lacks: [
        lacksAny(['Write a subject.', 'موضوع را بنویسید.', 'Bir konu yazın.'], 'subject'),
        lacksAny(['Write the email.', 'متن ایمیل را بنویسید.', 'E-postayı yazın.'], 'message'),
      ],
    }),
    text_customer: ruleStep({
      name: ['Queue an SMS', 'فرستادن پیامک', 'SMS gönder'],
      family: 'crm',
      app: 'crm',
      task: 'free',
      writesToCustomer: true,
      params: {
        message: 'text',
        purpose: {
          kind: 'choice',
          name: ['Purpose', 'نوع', 'Ne için'],
          choices: {
            SERVICE: ['Service replies', 'پاسخ‌های خدمات', 'Hizmet mesajları'],
            MARKETING: ['Marketing', 'بازاریابی', 'Tanıtım'],
          },
          isExtra: true,
        },
        /** Without one, it leaves from that of its conversation, or else from the usual one. */
        line: {
          kind: 'senderLine',
          name: ['Sender line', 'خط ارسال', 'Gönderen hat'],
          isOptional: true,
          isExtra: true,
        },
      },
      default: { purpose: 'SERVICE' },
      sentence: [
        'text “{message}” to the customer',
        'پیامک «{message}» به مشتری',
        'müşteriye “{message}” SMS’i gönder',
      ],
      lacks: [lacksAny(['Write the text message.', 'متن پیامک را بنویسید.', 'SMS’i yazın.'], 'message')],
    }),
    change_record_state: ruleStep({
      name: ['Change stage or status', 'تغییر مرحله یا وضعیت', 'Aşama veya durumu değiştir'],
      family: 'crm',
      app: 'crm',
      icon: 'flag',
      task: 'free',
      params: { state: { kind: 'recordState', name: ['Stage or status', 'مرحله یا وضعیت', 'Aşama veya durum'] } },
      sentence: [
        'change the stage or status to {state}',
        'تغییر مرحله یا وضعیت به {state}',
        'aşamayı veya durumu {state} yap',
      ],
      lacks: [
        lacksAny(
          ['Choose the stage or status.', 'مرحله یا وضعیت را انتخاب کنید.', 'Aşamayı veya durumu seçin.'],
          'state',
        ),
      ],
    }),
  },
} satisfies FeatureRules
/**
 * It has a name before it is exported because the declaration below needs `typeof rules`.
 */
export default rules

/**
 * Merges into the interface of the catalogue and exists for the type checker only. As `rules` is
 * checked with `satisfies` and not annotated, its type keeps the exact names of events, filters
 * and steps; an annotation as `FeatureRules` would widen them.
 */
declare module '#common/automations/catalogue/featureRules.ts' {
  interface RulesByFeature {
    crm: typeof rules
  }
}
