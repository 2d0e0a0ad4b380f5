import { addDecimals, compareDecimals, multiplyDecimals } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { fieldsOf } from '#common/crm/records/fields.ts'
import type { RecordFigures, RecordGroup } from '#common/crm/records/list/functions.ts'
import { isOver, type RecordStatus, recordStatusLabel } from '#common/crm/records/recordLabels.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'

type Pipeline = Pick<RecordOf<'CrmPipeline'>, 'name' | 'stages'>
type Stage = Pipeline['stages'][number]

/** The records of one stage or status, as a list heads them and as a column of a board. */
export interface RecordPlace extends Omit<RecordGroup, 'value'> {
  /** The id of the stage, or the status. */
  id: string
  label: string
  /** For its ring. */
  look: StatusRecord
  /** Nobody has to do anything there any more. */
  isOver: boolean
  stage?: Stage
}

const [waiting, working, others, done] = ['#6b7280', '#2f6fc4', '#7a5cc8', '#22855b']
/** It has come to nothing. */
const ended: StatusRecord = { color: waiting, group: 'closed', icon: 'CircleMinus' }
const looks: { [Status in RecordStatus]?: StatusRecord } = {
  NEW: { color: waiting },
  CONTACTED: { color: working, progress: 50 },
  QUALIFIED: { color: others, progress: 75 },
  CONVERTED: { color: done, group: 'done' },
  DISQUALIFIED: ended,
  OPEN: { color: waiting },
  IN_PROGRESS: { color: working, progress: 25 },
  WAITING_CUSTOMER: { color: waiting, progress: 50 },
  WAITING_INTERNAL: { color: others, progress: 75 },
  RESOLVED: { color: done, group: 'done' },
  CLOSED: { color: waiting, group: 'closed' },
  DRAFT: { color: waiting },
  ISSUED: { color: working, progress: 50 },
  ACCEPTED: { color: done, group: 'done' },
  DECLINED: ended,
  EXPIRED: ended,
  VOIDED: ended,
}

/** How far each stage is on the way to the ones in which a deal ends. */
function lookOfStage({ category }: Stage, at: number, open: number): StatusRecord {
  if (category === 'WON') return { color: done, group: 'done' }
  if (category === 'LOST') return ended
  return { color: working, progress: Math.round((at / open) * 100) }
}

/** All places in which records of a kind can be, in their order, with what the server has counted there. */
export function recordPlaces(
  kind: CrmRecordKind,
  pipelines: readonly Pipeline[],
  language: Language,
  figures?: RecordFigures,
): RecordPlace[] {
  const counted = new Map(figures?.groups.map(group => [group.value, group]))
  const place = (id: string, label: string, look: StatusRecord, stage?: Stage): RecordPlace => ({
    id,
    label,
    look: { value: id, name: label, ...look },
    isOver: isOver(stage?.category ?? (id as RecordStatus)),
    count: counted.get(id)?.count ?? 0,
    sums: counted.get(id)?.sums ?? [],
    stage,
  })
  if (kind !== 'DEAL') {
    const { options = [], others = [] } = fieldsOf(kind).find(({ name }) => name === 'status')!
    return [...options, ...others].map(status =>
      place(status, recordStatusLabel(status, language), looks[status as RecordStatus] ?? {}),
    )
  }
  return pipelines.flatMap(({ name, stages }) => {
    const open = stages.filter(({ category }) => category === 'OPEN')
    const ends = stages.filter(({ category }) => category !== 'OPEN')
    return [...open, ...ends].map((stage, at) => {
      const label = pipelines.length > 1 ? `${name} · ${stage.name}` : stage.name
      return place(stage.id, label, lookOfStage(stage, at, open.length), stage)
    })
  })
}

/** Where a record stands. */
export const placeOfRecord = ({ kind, stage_id, status }: RecordOf<'CrmRecord'>) =>
  kind === 'DEAL' ? (stage_id ?? '') : status

/** The figures after a deal has gone to another stage, until the server has counted again. */
export function moveInFigures(
  figures: RecordFigures,
  { amount = '0', currency }: Pick<RecordOf<'CrmRecord'>, 'amount' | 'currency'>,
  from: string,
  to: string,
): RecordFigures {
  const change = (group: RecordGroup, step: 1 | -1): RecordGroup => {
    const part = step > 0 ? amount : multiplyDecimals(amount, '-1')
    const isKnown = group.sums.some(each => each.currency === currency)
    const sums = isKnown || !currency ? group.sums : [...group.sums, { currency, sum: '0' }]
    return {
      ...group,
      count: group.count + step,
      sums: sums
        .map(each => (each.currency === currency ? { currency, sum: addDecimals([each.sum, part]) } : each))
        .filter(({ sum }) => group.count + step > 0 || compareDecimals(sum, '0')),
    }
  }
  const known = figures.groups.some(({ value }) => value === to)
    ? figures.groups
    : [...figures.groups, { value: to, count: 0, sums: [] }]
  return {
    ...figures,
    groups: known.map(group =>
      group.value === to ? change(group, 1) : group.value === from ? change(group, -1) : group,
    ),
  }
}
