import { type NumberedKind, numberedKind } from '#common/office/numberedKinds.ts'

/** A numbering series for those who may only choose it. */
export interface SeriesChoice {
  id: string
  name: string
  prefix: string
}

/** One that somebody may use now, with the kind of record for which alone it is, if so. */
export interface OpenSeries extends SeriesChoice {
  documentKind: string
  /** Visitors get its numbers too. */
  publicEnabled: boolean
}

export const isSeriesFor = (kind: string, { documentKind }: Pick<OpenSeries, 'documentKind'>) =>
  documentKind === kind || (documentKind === '' && !numberedKind(kind)?.needsOwnSeries)

/** How a field comes to its official number. */
export interface RegistrationSettings {
  /** One fixed series, one that people choose as they fill the field in, or one that they may choose later. */
  mode?: 'fixed' | 'select' | 'deferred'
  /** The number comes with the record, or only when that is formally finalized. */
  trigger?: 'create' | 'finalize'
  required?: boolean
  series_id?: string | null
  series_ids?: string[]
  /** The series as they were called when somebody allowed them. */
  choices?: SeriesChoice[]
}

export interface ServerAvailability {
  /** Somebody can register something now. */
  ready: boolean
  /** The organization has series that work, whoever may use them. */
  setupReady: boolean
  /** Why it is not ready, or an empty text. */
  code: '' | 'OFFICE_DISABLED' | 'NOT_ENABLED' | 'NO_SERIES' | 'NOT_ALLOWED'
  series: OpenSeries[]
}

export interface RegistrationAvailability extends Omit<ServerAvailability, 'code'> {
  code: ServerAvailability['code'] | 'LOADING' | 'LOAD_FAILED' | 'ORGANIZATION_UNAVAILABLE' | 'SERIES_UNAVAILABLE'
  refresh: () => void
}

/** The same for one kind of record. */
export function availabilityFor(kind: NumberedKind, all: RegistrationAvailability): RegistrationAvailability {
  const series = all.series.filter(each => isSeriesFor(kind, each))
  if (series.length === all.series.length) return all
  return series.length ? { ...all, series } : { ...all, series, ready: false, code: 'NO_SERIES' }
}

/** For a field that gets all its numbers from one series. */
export const onlyFrom = ({ id, name, prefix }: SeriesChoice): RegistrationSettings => ({
  mode: 'fixed',
  trigger: 'create',
  required: true,
  series_id: id,
  series_ids: [id],
  choices: [{ id, name, prefix }],
})

/** The series that a field may use. */
export const seriesIdsOf = ({ series_ids, series_id }: RegistrationSettings = {}) =>
  series_ids?.length ? series_ids : series_id ? [series_id] : []

export function isRegistrationFieldReady(
  settings: RegistrationSettings | undefined,
  { ready, series }: { ready: boolean; series: SeriesChoice[] },
) {
  const ids = seriesIdsOf(settings)
  return (
    ready &&
    ids.length > 0 &&
    ids.every(id => series.some(each => each.id === id)) &&
    (settings?.mode !== 'fixed' || ids.includes(settings.series_id ?? ''))
  )
}

/** What a field holds: the series that somebody has chosen, and then the number itself, which nobody changes. */
export interface ChosenSeries {
  series_id: string
}
export interface IssuedNumber extends ChosenSeries {
  kind: 'registration_number'
  number: string
}

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

export const issuedNumber = (value: unknown) =>
  isRecord(value) && value.kind === 'registration_number' && typeof value.number === 'string'
    ? (value as unknown as IssuedNumber)
    : undefined

export const chosenSeries = (value: unknown) =>
  isRecord(value) && typeof value.series_id === 'string' ? value.series_id : undefined

/** The series from which a field gets its number: the one that somebody has chosen there, or the only one that it has. */
export function seriesOf(registration: RegistrationSettings | undefined, value: unknown) {
  const allowed = seriesIdsOf(registration)
  const series = chosenSeries(value) ?? (allowed.length === 1 ? allowed[0] : undefined)
  return series && allowed.includes(series) ? series : undefined
}

/** What a field holds of an entry in the register. */
export const toIssuedNumber = ({ number, seriesId }: { number: string; seriesId: string }): IssuedNumber => ({
  kind: 'registration_number',
  number,
  series_id: seriesId,
})
