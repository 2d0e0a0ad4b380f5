import { read } from '#common/core/functions.ts'
import type { Page } from '#common/core/search.ts'
import type { Words } from '#common/core/text/words.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** A function of the CRM that programs may call with a key of the workspace. */
export interface ApiOperation {
  id: string
  label: Words
  method: 'POST'
  /** Below /api/. */
  path: string
  scope: string
  /** What the body holds: each field says what stands there. */
  requestBody: object
  mode: 'READ' | 'WRITE'
  /** Of what happens once for each request key. */
  family?: string
}

export interface CrmApi {
  operations: ApiOperation[]
  /** What programs can do beside these: by their scopes people know which. */
  nativeRoutes: { method: string; path: string; scope: string }[]
}

export const readCrmApi = read<(input: object) => CrmApi>({ staleIfError: false })

interface Asked {
  /** The `next` of the page before. */
  after?: string
  limit?: number
}

/** What a program gets of a customer or a record: only fields that its person may take out of the CRM. */
export type ExportedRecord = { id: string; record_revision: string } & Record<string, unknown>

export const listCustomers = read<(input: Asked) => Page<ExportedRecord>>()
export const listRecords = read<(input: Asked & { kind: CrmRecordKind }) => Page<ExportedRecord>>()
