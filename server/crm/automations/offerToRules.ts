import type { ActionParams, ActionType } from '#common/automations/catalogue/actions.ts'
import { type AutomationEventType, eventOf } from '#common/automations/catalogue/events.ts'
import type { AutomationEvent } from '#common/automations/model/event.ts'
import type { RecordOf } from '#common/core/records.ts'
import { canChangeProperty } from '#common/crm/automations/canChangeProperty.ts'
import { factPrefix } from '#common/crm/automations/fieldFacts.ts'
import { createCrmFormatters, usualConventions } from '#common/crm/foundation/display.ts'
import { mayUseField, seesAmounts } from '#common/crm/governance/fieldAccess.ts'
import { ownFieldsOf } from '#common/crm/properties/ownField.ts'
import { FIELD_KINDS, fieldsOf } from '#common/crm/records/fields.ts'
import { isLeadOpen, isOver, isTicketOver, recordStatusLabel } from '#common/crm/records/recordLabels.ts'
import type { EmailPurpose } from '#common/email/compose/content.ts'
import { offerRecordKeeper } from '#server/automations/shared/aboutRecords.ts'
import { offerEvent, offerHeardEvents } from '#server/automations/shared/events.ts'
import { type Inside, offerPersonalFacts } from '#server/automations/shared/facts.ts'
import { fieldUnseen } from '#server/automations/shared/fieldUnseen.ts'
import { type Around, offerStep, type Outcome } from '#server/automations/shared/steps.ts'
import { offerVariables, type VariableReader } from '#server/automations/shared/variables.ts'
import { findPeople, readAccount } from '#server/core/accounts/accounts.ts'
import { noRecord, propertyUnfit } from '#server/crm/automations/errors.ts'
import { emailLeft } from '#server/crm/automations/goOnAfterEmail.ts'
import { findCurrency } from '#server/crm/automations/shared/findCurrency.ts'
import { readRecordFacts } from '#server/crm/automations/shared/readRecordFacts.ts'
import { recordContext } from '#server/crm/automations/shared/recordContext.ts'
import { tellOfGap, tellOfLeaver } from '#server/crm/automations/tellOfGap.ts'
import { findCustomerOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { linkToRecord } from '#server/crm/links/shared/linkToRecord.ts'
import { textCustomer } from '#server/crm/messaging/shared/textCustomer.ts'
import { writeToCustomer } from '#server/crm/messaging/shared/writeToCustomer.ts'
import { checkValue } from '#server/crm/properties/shared/checkValue.ts'
import { findHolding, saveOwnValue } from '#server/crm/properties/shared/saveOwnValue.ts'
import { addressOfRecord } from '#server/crm/records/shared/addressOfRecord.ts'
import { reachesStatus } from '#server/crm/records/shared/reachesStatus.ts'
import { saveRecord } from '#server/crm/records/shared/saveRecord.ts'

type CrmRecord = RecordOf<'CrmRecord'>

/** Whether a record as it is now can be what such an event tells of. A new one has come to its stage or status too. */
const isAbout: { [Type in AutomationEventType]?: (record: CrmRecord) => boolean } = {
  'crm.record.created': () => true,
  'crm.deal.stage_changed': ({ kind }) => kind === 'DEAL',
  'crm.deal.onboarding': ({ kind, status }) => kind === 'DEAL' && status === 'WON',
  'crm.ticket.status_changed': ({ kind }) => kind === 'TICKET',
}
const types = Object.keys(isAbout) as AutomationEventType[]

offerEvent({
  of: 'CrmRecord',
  types,
  find({ action, changed }) {
    if (action === 'created') return types
    return [
      ...(changed.stage_id ? (['crm.deal.stage_changed', 'crm.deal.onboarding'] as const) : []),
      ...(reachesStatus(changed) ? (['crm.ticket.status_changed'] as const) : []),
    ]
  },
  async read({ id, changed }, inside, type, cause) {
    if (cause?.takesBack === id) return // they have heard of that stage when it came there
    const [record] = await inside.list('CrmRecord', { query: { id } })
    if (!record || !isAbout[type]?.(record)) return
    const about = { kind: 'CrmRecord', id, url: addressOfRecord(record) } as const
    return { about, context: recordContext(record), isAnew: !!changed.status }
  },
})

// Somebody begins these by hand.
offerHeardEvents('crm.lead.enrolled', 'crm.ticket.macro_requested')

const findAbout = async ({ context }: AutomationEvent, inside: Inside) =>
  (await inside.list('CrmRecord', { query: { id: context.record_id! } }))[0]
const findState = ({ stage_id, status }: CrmRecord) => (isTicketOver(status) ? 'CLOSED' : (stage_id ?? status))

/** Whether a deal was as won, or as lost, in this stage as it is now. */
async function hasEndedSo({ kind, status }: CrmRecord, stage: string, inside: Inside) {
  if (kind !== 'DEAL' || !isOver(status)) return false
  const pipelines = await inside.list('CrmPipeline')
  return pipelines.some(({ stages }) => stages.some(({ id, category }) => id === stage && category === status))
}

/** Rules that hear of these write because of where the record stands. */
const eventsOfState: readonly AutomationEventType[] = ['crm.deal.stage_changed', 'crm.ticket.status_changed']

offerRecordKeeper({
  // Whoever only reads the record can connect nothing to it: their tasks stand by themselves.
  async followTask(task, { c, event }) {
    const record_id = event.context.record_id!
    const mayConnect = await c.holds('CrmRecord', record_id, 'EDIT')
    if (mayConnect) await linkToRecord({ record_id, source_entity: 'Task', source_id: task }, c)
  },
  tellOfGap,
  tellOfLeaver,
  async stateOf(event, inside) {
    const record = await findAbout(event, inside)
    return record ? { state: findState(record), customer: record.customer_id } : {}
  },
  async findPast(event, { state, customer }, inside) {
    const record = await findAbout(event, inside)
    if (!record) return 'OVER'
    const hasLeft = !!state && state !== findState(record) && !(await hasEndedSo(record, state, inside))
    if (hasLeft && eventsOfState.includes(event.type)) return 'MOVED'
    if (customer && !(await findProfileIds(record.customer_id, inside)).includes(customer)) return 'OVER'
    // Other rules write on while people go on with a lead or a deal, as sequences do.
    return hasLeft && ['LEAD', 'DEAL'].includes(record.kind) && isOver(record.status) ? 'OVER' : undefined
  },
  async worthOf({ context }, person) {
    const [record] = seesAmounts(person.caller)
      ? await person.list('CrmRecord', { query: { id: context.record_id! } })
      : []
    // One that nobody has given an amount has 0.
    return record && Number(record.amount) ? sayWorth(record, person) : undefined
  },
  async isSame(event, inside) {
    const record = await findAbout(event, inside)
    if (!record) return false
    if (event.type === 'crm.lead.enrolled') return isLeadOpen(record)
    const profiles = await findProfileIds(record.customer_id, inside)
    return record.status === 'WON' && profiles.includes(event.context.customer_id!)
  },
})

const readLanguage = async ({ queries, caller }: VariableReader) =>
  (await readAccount(queries, caller.account)).language_preference ?? 'en'

async function sayWorth({ amount, currency }: Pick<CrmRecord, 'amount' | 'currency'>, person: VariableReader) {
  if (!amount) return
  const language = await readLanguage(person)
  const conventions = usualConventions(language, 'gregorian', 'UTC')
  return createCrmFormatters(conventions, language).money(amount, currency)
}

const prefixes = ['record.', ...FIELD_KINDS.map(factPrefix)]
offerPersonalFacts({
  isAsked: field => prefixes.some(prefix => field.startsWith(prefix)),
  read: readRecordFacts,
  findCurrency,
})

offerVariables(({ context }, c, address) => {
  let found: Promise<CrmRecord | undefined> | undefined
  const read = () =>
    (found ??= c.list('CrmRecord', { query: { id: context.record_id ?? '' } }).then(([record]) => record))
  /** The record, with a field of it that goes into a text: half a sentence must reach nobody. */
  async function readWith(name: 'amount' | 'owner_email') {
    const record = await read()
    const field = record && fieldsOf(record.kind).find(each => each.name === name)
    if (field && !mayUseField(c.caller.permissions, field, 'read'))
      throw fieldUnseen({ person: c.caller.email, field: field.title })
    return record
  }
  return {
    'record.title': async () => (await read())?.title,
    async 'record.status'() {
      const { stage_id, status } = (await read()) ?? {}
      if (!stage_id) return status && recordStatusLabel(status, await readLanguage(c))
      const pipelines = await c.asSystem.list('CrmPipeline')
      return pipelines.flatMap(({ stages }) => stages).find(({ id }) => id === stage_id)?.name
    },
    'record.amount': async () => sayWorth((await readWith('amount')) ?? {}, c),
    async 'record.owner'() {
      const { owner_email = '' } = (await readWith('owner_email')) ?? {}
      return (await findPeople(c.queries, [owner_email]))[0]?.full_name || owner_email
    },
    async 'record.url'() {
      const record = await read()
      return record && `${address}${addressOfRecord(record)}`
    },
    async 'customer.name'() {
      const record = await read()
      return record && (await findCustomerOf(record, c))?.name
    },
  }
})

const MOST_PROPERTIES = 2000

/** The record that the rule is about, if its person sees it. */
async function findRecord({ c, event }: Pick<Around, 'c' | 'event'>) {
  const id = event.context.record_id
  if (!id) throw noRecord()
  return c.get('CrmRecord', id)
}
const named = ({ id, title }: CrmRecord) => ({ affected: [{ type: 'crm_record', id, label: title }] })

offerStep({
  type: 'change_record_state',
  async run({ state = '' }, around) {
    const { id, kind, status, stage_id } = await findRecord(around)
    const fields = kind === 'DEAL' ? { stage_id: state } : { status: state as CrmRecord['status'] }
    if (state === (kind === 'DEAL' ? stage_id : status)) return
    return named(await saveRecord({ record_id: id, ...fields }, around.c))
  },
})

offerStep({
  type: 'update_property',
  async check({ property = '', operation = 'SET', value }, c) {
    const [of, name] = property.split('.')
    const properties = await c.asSystem.list('CrmProperty', { limit: MOST_PROPERTIES })
    const field = ownFieldsOf(properties, of === 'customer' ? 'CUSTOMER' : 'RECORD').find(each => each.name === name)
    if (!field || !canChangeProperty(field, operation)) throw propertyUnfit(field?.title[0] ?? name ?? '')
    if (operation === 'SET') checkValue(field, value)
  },
  async run({ property = '', operation = 'SET', value }, around) {
    const record = await findRecord(around)
    const [of, name = ''] = property.split('.')
    const holding = await findHolding(record, of === 'customer' ? 'CUSTOMER' : 'RECORD', around.c)
    const next = { SET: () => value, CLEAR: () => null, CURRENT_DATE: () => around.now.day }[operation as 'SET']()
    await saveOwnValue({ ...holding, name, value: next, revision: 'any' }, around.c)
    return named(record)
  },
})

type Write<Type extends ActionType> = (
  params: ActionParams<Type>,
  around: Pick<Around, 'c' | 'event'>,
) => Promise<Outcome>

const emailCustomer: Write<'email_customer'> = async (
  { subject = '', message = '', purpose = 'SERVICE', mailbox },
  around,
) => {
  const record = await findRecord(around)
  const from = mailbox?.split(' ')[0]
  const letter = { subject, text: message, purpose: purpose as EmailPurpose, from }
  const { id } = await writeToCustomer(record, letter, around.c)
  const isEnrolled = eventOf(around.event.type)?.isEnrolled
  return {
    ...named(record),
    ...(isEnrolled && { awaits: emailLeft(id), message: 'The next step waits until this email has left.' }),
  }
}
offerStep({ type: 'email_customer', run: emailCustomer, rehearse: emailCustomer, mustSucceed: 'ifEnrolled' })

const sendText: Write<'text_customer'> = async ({ message = '', purpose = 'SERVICE', line: chosen }, around) => {
  const record = await findRecord(around)
  const [channel_id = '', line = ''] = chosen?.split(' ') ?? []
  const from = chosen ? { channel_id, line } : undefined
  await textCustomer(record, { body: message, purpose: purpose as EmailPurpose, from }, around.c)
  return named(record)
}
offerStep({ type: 'text_customer', run: sendText, rehearse: sendText, mustSucceed: 'ifEnrolled' })
