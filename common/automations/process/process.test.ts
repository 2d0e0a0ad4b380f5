/*
 * Checks the way from a told process to a publishable one: guessing the language, reading amounts,
 * validating a plan, building its forms and rule actions, and designing a plan from words. Two
 * fixtures are shared. `plan` is complete, and tests spread small changes over it; `known` holds
 * the people and the list that descriptions can refer to. The plans designed in the large table
 * also go through the validator, so the two have to agree on what a draft may leave open.
 */
import { expect, test } from 'vitest'
import { branchConditions } from '#common/automations/model/conditionGroups.ts'
import type { ConditionGroup } from '#common/automations/model/rule.ts'
import { buildProcessActions, buildProcessFormSchema } from '#common/automations/process/buildProcess.ts'
import { designByWords } from '#common/automations/process/designByWords.ts'
import { guessProcessLanguage } from '#common/automations/process/guessProcessLanguage.ts'
import { parseAmountIn, parseProcessAmount } from '#common/automations/process/parseProcessAmount.ts'
import { settleQuestions } from '#common/automations/process/planQuestions.ts'
import { processDecisionFromConditions } from '#common/automations/process/processDecision.ts'
import type { ProcessField, ProcessPlan } from '#common/automations/process/processPlan.ts'
import { validateProcessPlan } from '#common/automations/process/validateProcessPlan.ts'

// The fallback is "fa", so "12 000", which has no letters, shows when it is used. The first row
// has 3 Persian words of 8, and 3 * 3 reaches 8; the second has 2 of 9, and 2 * 3 doesn't reach 9.
// An address is not counted as a word, but the Turkish letters within a link still decide, because
// that pattern runs over the whole text.
test.each([
  ['خرید قطعهٔ جدید for the new gates today', 'fa'],
  ['خرید قطعه of the new gates for this winter', 'en'],
  ['Please ask for onay', 'tr'],
  ['See https://example.com/ödeme/ışık for more', 'tr'],
  ['Purchase ada@example.com', 'en'],
  ['12 000', 'fa'],
] as const)('%s is in %s', (text, language) => expect(guessProcessLanguage(text, 'fa')).toBe(language))

// Persian digits and separators are brought to the Latin form first, so "۱۲٬۵۰۰٫۵" is read as
// 12500.5. Separators must part groups of exactly three digits, which rules out "1,23" and
// "12,3456". 2 ** 53 is one more than the largest safe integer and therefore null, and so is
// whatever is neither a number nor a string.
test.each([
  ['۱۲٬۵۰۰٫۵', 12500.5],
  [' 1,234,567 ', 1234567],
  ['-3.25', -3.25],
  ['1,23', null],
  ['12,3456', null],
  ['1e5', null],
  ['', null],
  [2 ** 53, null],
  [{}, null],
])('%j is the amount %j', (text, amount) => expect(parseProcessAmount(text)).toBe(amount))

// Points turn into commas first, then a comma that is not followed by exactly three digits becomes
// the decimal point. "1.234.567,5" goes through "1,234,567,5" to "1,234,567.5", while "1.500"
// becomes "1,500" and stays a thousand and a half.
test.each([
  ['1.500', 1500],
  ['1.234.567,5', 1234567.5],
  ['2,25', 2.25],
])('%s in Turkish is %d', (text, amount) => expect(parseAmountIn('tr', text)).toBe(amount))

const what: ProcessField = { type: 'TEXT', label: 'What' }
/**
 * Complete enough to be published as it stands, with one step of each kind, so that a changed copy
 * fails for its change alone. The approval comes before the task because it depends on an amount.
 */
const plan: ProcessPlan = {
  title: 'Buying parts',
  language: 'en',
  amountLabel: 'Price',
  fields: [what],
  questions: [],
  steps: [
    { kind: 'approval', label: 'Approve it', condition: 'at_least', threshold: 1000, email: 'cem@example.com' },
    { kind: 'form', label: 'Offer', condition: 'always', email: 'gil@example.com', fields: [what] },
    { kind: 'task', label: 'Order it', condition: 'always', listId: 'l' },
  ],
}
/**
 * The names follow the order of the steps above; the cast would hide it if that order changed.
 */
const [approval, form, task] = plan.steps as [ProcessPlan['steps'][0], ProcessPlan['steps'][0], ProcessPlan['steps'][0]]
/**
 * Lacks both the amount and the person, which a draft may, but a published plan may not.
 */
const open = { ...approval, threshold: null, email: undefined }

// Columns are the expected problem, the change laid over the plan, and whether it is validated for
// publishing. Undefined stands for a valid plan. Rows without "published" show what even a draft
// must fulfil, such as having steps, distinct field ids and a label for the amount that a decision
// compares. People, lists, thresholds and open questions are demanded on publishing: the same open
// step passes in the second row and fails in the third.
test.each<[string | undefined, Partial<ProcessPlan>, 'published'?]>([
  [undefined, {}, 'published'],
  [undefined, { steps: [open], questions: ['Who?'] }],
  ['Enter each decision threshold', { steps: [open] }, 'published'],
  ['Invalid process description or size', { fields: Array.from({ length: 27 }, () => what) }],
  ['Invalid process description or size', { steps: [] }],
  [
    'Include at least one response field in each form',
    {
      fields: [
        { type: 'TITLE', label: 'A' },
        { type: 'SECTION', label: 'B' },
      ],
    },
  ],
  [
    'Check the field labels, types and widths',
    {
      fields: [
        { ...what, id: 'a' },
        { ...what, id: 'a' },
      ],
    },
  ],
  ['Check the field labels, types and widths', { fields: [{ ...what, id: 'process_amount' }] }],
  ['Check the field labels, types and widths', { fields: [what, null as never] }],
  ['Check the form title and description', { steps: [{ ...form, formTitle: ' ' }] }],
  ['Add distinct choices to each selection field', { fields: [{ type: 'RADIO', label: 'A', options: ['1', '1'] }] }],
  ['Choose a supported process step', { steps: [{ ...task, label: '' }] }],
  ['Choose a numeric decision field and threshold', { amountLabel: undefined }],
  ['Amount decisions must come before task creation', { steps: [task, approval] }, 'published'],
  ['Choose a person for every approval and form request', { steps: [{ ...approval, email: 'cem@home' }] }, 'published'],
  ['Choose a list for every task', { steps: [{ ...task, listId: ' ' }] }, 'published'],
  ['Resolve the open questions before publishing', { questions: ['Who?'] }, 'published'],
])('%s: %j', (problem, change, state) => expect(validateProcessPlan({ ...plan, ...change }, !!state)).toBe(problem))

test('the first form asks for what the decisions compare, and the others do not', () => {
  const first = buildProcessFormSchema(plan)
  // The fields contain no title, so one is put in front, and the amount that the approval compares
  // is added at the end as a required number. Extra properties are ignored here, but the number of
  // elements has to match.
  expect(first.pages[0]!.elements).toMatchObject([
    { id: 'process_title', type: 'TITLE', label: 'Buying parts', width: 4 },
    { id: 'process_field_1', label: 'What', width: 2, required: false, alignment: 'left' },
    { id: 'process_amount', type: 'NUMBER', label: 'Price', required: true },
  ])
  // Compared in full, unlike the elements. The last setting names the element from which the
  // decisions take their amount.
  expect(first.settings).toEqual({
    allowPublic: false,
    allowFileUploads: true,
    submitButtonText: 'Submit',
    automationAmountField: 'process_amount',
  })
  // A plan can bring its own amount field, recognised by this id.
  const amount: ProcessField = { id: 'process_amount', type: 'NUMBER', label: 'Cost' }
  // The amount field keeps its place but takes the label of the plan, "Price" instead of "Cost".
  // The title field replaces the added heading and names the form, and its Persian text turns the
  // layout to right-to-left although the plan is in English. Ids count positions, so the second
  // field is process_field_2.
  const own = buildProcessFormSchema({ ...plan, fields: [amount, { type: 'TITLE', label: 'درخواست خرید' }] })
  expect(own).toMatchObject({ title: 'درخواست خرید', layout: { direction: 'rtl' } })
  expect(own.pages[0]!.elements.map(({ id, label }) => `${id} ${label}`)).toEqual([
    'process_amount Price',
    'process_field_2 درخواست خرید',
  ])
  // A later form has no amount: the field is removed before the others are numbered, so "What"
  // becomes process_field_1 although it was given second.
  const later = buildProcessFormSchema(plan, { ...form, fields: [amount, what] })
  expect(later.pages[0]!.elements.map(({ id }) => id)).toEqual(['process_title', 'process_field_1'])
  expect(later.settings.automationAmountField).toBeUndefined()
})

test('steps become those of a rule, from which the diagram reads the same decisions', () => {
  // One approval for each comparison, at the indexes 0 to 3, which puts the form at 4.
  const steps = (['above', 'at_least', 'below', 'at_most'] as const).map(condition => ({ ...approval, condition }))
  // The map leads from the index of a form step to the id of its form, hence the key 4.
  const actions = buildProcessActions({ steps: [...steps, form, task] }, new Map([[4, 'f']]))
  // Each step has become one action, so these two follow the four approvals. The form request
  // waits for its response, since what comes after it builds on that.
  expect(actions.slice(4)).toEqual([
    {
      type: 'request_form_response',
      params: { title: 'Offer', formId: 'f', email: 'gil@example.com', waitForResponse: true },
    },
    { type: 'create_task', params: { listId: 'l', title: 'Order it' } },
  ])
  // A round trip: the conditions written into the actions are read back as the same comparison and
  // threshold.
  expect(
    actions.slice(0, 4).map(action => processDecisionFromConditions(branchConditions(action) as ConditionGroup)),
  ).toEqual(steps.map(({ condition }) => ({ kind: condition, threshold: 1000 })))
  // Conditions that don't come from an amount decision yield null and are not forced into one.
  const mixed = { operator: 'AND' as const, conditions: [{ field: 'status', op: 'is', value: 1 }] }
  expect(processDecisionFromConditions(mixed)).toBeNull()
})

/**
 * One name is in Persian script, so that rows can mix scripts within a sentence. "Purchases" is
 * the one known list; a name such as "Trips" is therefore expected as a new list in taskListName,
 * and not as a listId.
 */
const known = {
  people: [
    { email: 'elif@example.com', full_name: 'Elif Demir' },
    { email: 'cem@example.com', full_name: 'Cem Kaya' },
    { email: 'reza@example.com', full_name: 'رضا تهرانی' },
  ],
  lists: [{ id: 'l', name: 'Purchases' }],
}

// Steps are written as kind, condition, threshold, address and list, then the label; what a step
// lacks is left out. "Above 1,000 the director approves it, otherwise the team lead" gives above
// 1000 and at_most 1000, the second borrowing its approval from the first. Where several people
// approve, their steps come in the order of `known.people`, not of the sentence: "Cem, Elif and
// رضا" yields Elif first. "Hello" serves as a title at most and leaves no clause for a step, so
// the placeholder task appears.
test.each<[string, 'en' | 'fa' | 'tr', string[], Partial<ProcessPlan>]>([
  [
    'Someone needs to buy a part and says what it costs. Above a thousand euros Elif approves first. Then Reza orders it in Purchases.',
    'en',
    ['approval above 1000 elif@example.com: Elif approves', 'task always l: Reza orders it in Purchases'],
    { title: 'Purchase request', questions: [] },
  ],
  [
    'کسی درخواست خرید می‌دهد. بالای ۵ میلیون تومان رضا تأیید می‌کند، سپس سفارش داده می‌شود.',
    'fa',
    ['approval above 5000000 reza@example.com: رضا تأیید می‌کند', 'task always: سفارش داده می‌شود'],
    { title: 'درخواست خرید' },
  ],
  [
    'Biri satın alma ister. En az 1.500 lira ise Cem onaylar, ardından fatura ödenir.',
    'tr',
    ['approval at_least 1500 cem@example.com: Cem onaylar', 'task always: Fatura ödenir'],
    {},
  ],
  [
    'When somebody wants leave, the boss approves it.',
    'en',
    ['approval always: The boss approves it'],
    { title: 'Leave request', questions: ['Who is it: “The boss approves it”?'] },
  ],
  [
    'Purchase with approval by Cem and a task above 1,000',
    'en',
    ['approval always cem@example.com: Purchase with approval by Cem', 'task above 1000: Purchase request'],
    {},
  ],
  [
    'Somebody travels:\n1. If it costs 5,000 or more, both Elif and Cem approve.\n2. Create the task "Book it" in Purchases.',
    'en',
    [
      'approval at_least 5000 elif@example.com: Both Elif and Cem approve',
      'approval at_least 5000 cem@example.com: Both Elif and Cem approve',
      'task always l: Book it',
    ],
    { title: 'Somebody travels' },
  ],
  [
    'کارمند مرخصی می‌خواهد، مدیر تأیید می‌کند و بعد رضا برنامه را تغییر می‌دهد.\nمدیر Elif است',
    'fa',
    ['approval always elif@example.com: مدیر تأیید می‌کند', 'task always reza@example.com: رضا برنامه را تغییر می‌دهد'],
    {},
  ],
  [
    'Masraf formu doldurulur. 1000 liradan fazlaysa patron onaylar ve görev açılır.\nPatron Cem',
    'tr',
    ['approval above 1000 cem@example.com: Patron onaylar', 'task always: Masraf bildirimi'],
    { questions: [] },
  ],
  [
    'Someone wants to buy something. Above 1,000 the director approves it, otherwise the team lead.',
    'en',
    ['approval above 1000: The director approves it', 'approval at_most 1000: The team lead'],
    {},
  ],
  [
    'کسی خرید می‌خواهد. اگر بیشتر از ۱۰۰۰ بود رضا، وگرنه Cem تأیید می‌کند.',
    'fa',
    ['approval above 1000 reza@example.com: رضا', 'approval at_most 1000 cem@example.com: Cem تأیید می‌کند'],
    {},
  ],
  [
    'Biri satın alma ister. En az 500 lira ise müdür onaylar, değilse sipariş edilir.',
    'tr',
    ['approval at_least 500: Müdür onaylar', 'task below 500: Sipariş edilir'],
    {},
  ],
  [
    'Cem approves up to 1,000. Otherwise, Elif approves it. Then it is ordered.',
    'en',
    [
      'approval at_most 1000 cem@example.com: Cem approves',
      'approval above 1000 elif@example.com: Elif approves it',
      'task always: It is ordered',
    ],
    {},
  ],
  [
    'Somebody travels. Create the task "Book and pay the trip" in Trips and write an email to the sender.',
    'en',
    ['task always: Book and pay the trip', 'task always: Write an email to the sender'],
    { taskListName: 'Trips' },
  ],
  [
    'Somebody asks. Cem buys it in Purchases. Then tell Elif.',
    'en',
    ['task always cem@example.com l: Cem buys it in Purchases', 'task always: Tell Elif'],
    {},
  ],
  [
    'Purchase request: whoever needs something fills in the amount and attaches the quote. Cem approves above 500 EUR, after him Elif has to say yes.',
    'en',
    ['approval above 500 cem@example.com: Cem approves', 'approval always elif@example.com: Elif has to say yes'],
    { title: 'Purchase request', questions: [] },
  ],
  [
    'Satın alma talebi: çalışan formu doldurur. Cem onaylar.',
    'tr',
    ['approval always cem@example.com: Cem onaylar'],
    { questions: [] },
  ],
  [
    'Travel request: employee says what it costs. Up to 300 nobody has to approve it, otherwise Elif signs. If she refuses, tell them why.',
    'en',
    ['approval above 300 elif@example.com: Elif signs'],
    { questions: [expect.stringContaining('If she refuses, tell them why')] },
  ],
  [
    'Onboarding: staff cards are printed. If a customer refuses the parcel, Cem calls them and the customer signs it.',
    'en',
    [
      'task always: Staff cards are printed',
      'task always: If a customer refuses the parcel',
      'task always cem@example.com: Cem calls them and the customer signs it',
    ],
    { questions: [] },
  ],
  [
    "Satın alma talebi. 500 liraya kadar onay gerekmez, üstünde Elif onaylar. Elif'e haber ver.",
    'tr',
    ['approval above 500 elif@example.com: Liraya kadar onay gerekmez, Elif onaylar', "task always: Elif'e haber ver"],
    {},
  ],
  [
    'درخواست خرید. Elif تأیید می‌کند. اگر مبلغ از ۵۰۰ رد شود، رضا هم تأیید می‌کند. رضا را خبر کن.',
    'fa',
    [
      'approval always elif@example.com: Elif تأیید می‌کند',
      'task always: اگر مبلغ از ۵۰۰ رد شود',
      'approval always reza@example.com: رضا هم تأیید می‌کند',
      'task always: رضا را خبر کن',
    ],
    {},
  ],
  [
    'Returns. Cem checks the parcel, Elif says yes, رضا pays. If the bank refuses, Cem calls them. If the refund request is refused, tell them.',
    'en',
    [
      'task always cem@example.com: Cem checks the parcel',
      'approval always elif@example.com: Elif says yes',
      'task always reza@example.com: رضا pays',
      'task always: If the bank refuses',
      'task always cem@example.com: Cem calls them',
    ],
    { questions: [expect.stringContaining('If the refund request is refused, tell them')] },
  ],
  [
    'Masraf. 500 TL altında onay gerekmez, üzerinde Elif onaylar, Cem öder. Müşteri reddederse Cem arar.',
    'tr',
    [
      'approval at_least 500 elif@example.com: Üzerinde Elif onaylar',
      'task always cem@example.com: Cem öder',
      'task always: Müşteri reddederse Cem arar',
    ],
    { questions: [] },
  ],
  [
    'Leaving: employees say goodbye. Cem, Elif and رضا approve. Below 50 no approval is needed. Elif looks after them.',
    'en',
    [
      'task always: Employees say goodbye',
      ...['elif', 'cem', 'reza'].map(who => `approval at_least 50 ${who}@example.com: Cem, Elif and رضا approve`),
      'task always elif@example.com: Elif looks after them',
    ],
    {},
  ],
  [
    'Trip. Cem approves the trip, Elif the budget.',
    'en',
    ['elif', 'cem'].map(who => `approval always ${who}@example.com: Cem approves the trip, Elif the budget`),
    {},
  ],
  [
    'create the task "Book the trip" in Trips and write an email to the sender',
    'en',
    ['task always: Book the trip', 'task always: Write an email to the sender'],
    { taskListName: 'Trips' },
  ],
  ['کسی سفر می‌رود. تسک «رزرو بلیت» را در لیست سفرها بساز', 'fa', ['task always: رزرو بلیت'], { taskListName: 'سفرها' }],
  [
    'Biri geziye çıkar. Geziler listesinde görev oluştur',
    'tr',
    ['task always: Geziler listesinde görev oluştur'],
    { taskListName: 'Geziler' },
  ],
  ['Somebody asks. The boss reads and approves it.', 'en', ['approval always: The boss reads and approves it'], {}],
  ['Hello', 'en', ['task always: Task'], { questions: ['What happens after somebody has sent the form?'] }],
])('“%s” is understood', (text, language, steps, rest) => {
  // Not guided, so tasks without a list ask nothing, and rows containing such tasks can still
  // expect no questions.
  const plan = designByWords(text, language, known)
  // `filter(Boolean)` drops missing parts and would drop a threshold of 0 as well, so rows need
  // other amounts.
  expect(
    plan.steps.map(
      ({ kind, condition, threshold, email, listId, label }) =>
        [kind, condition, threshold, email, listId].filter(Boolean).join(' ') + `: ${label}`,
    ),
  ).toEqual(steps)
  // Just the properties that a row names are compared, but arrays in full: `questions: []` means
  // that nothing is asked, while `{}` leaves the rest unchecked.
  expect(plan).toMatchObject(rest)
  // Validated as a draft, in which people, lists and questions may be open.
  expect(validateProcessPlan(plan)).toBeUndefined()
})

// The wait stands between an approval and an order, and both must survive its removal. The Turkish
// row says "at least 14 days", which must not end up as an amount of the next step.
test.each([
  ['Cem approves it. Then wait 14 days. Then order it.', 'en', 'Wait 14 days'],
  ['Cem onaylar. Sonra en az 14 gün bekle. Sonra sipariş verilir.', 'tr', 'En az 14 gün bekle'],
  ['Cem آن را تأیید می‌کند. سپس ۱۴ روز صبر کنید. سپس سفارش داده می‌شود.', 'fa', '۱۴ روز صبر کنید'],
] as const)('%s: nobody is asked to wait, and who has said so reads that it is left out', (text, language, wait) => {
  const { steps, questions } = designByWords(text, language, known)
  expect(steps.map(({ kind }) => kind)).toEqual(['approval', 'task'])
  // Exactly one entry: the approver is known, and the list of the task is not asked for without
  // guidance. The clause is quoted with a capital letter.
  expect(questions).toEqual([expect.stringContaining(wait)])
})

test('a question is settled as soon as its step says the answer', () => {
  // Guided, so that the task asks for its list too and one question is left after the other is
  // settled.
  const plan = designByWords('The boss approves it. Then it is ordered.', 'en', known, true)
  expect(plan.questions).toEqual(['Who is it: “The boss approves it”?', 'In which list: “It is ordered”?'])
  // `with` copies the array, so the plan before the change still has the open step against which
  // the answer is compared.
  const steps = plan.steps.with(0, { ...plan.steps[0]!, email: 'cem@example.com' })
  // The changed step no longer raises its question, which is therefore removed; the one about the
  // list is still raised and stays.
  expect(settleQuestions(plan, { ...plan, steps }).questions).toEqual(plan.questions.slice(1))
})
