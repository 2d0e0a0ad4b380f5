import { change } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'

export type TypedApp = Omit<Records['CrmAccountingApp'], 'sourceGeneration' | 'disconnected' | 'apiVersion'>

/** For whoever configures the CRM. Each connection has one. */
export const saveAccountingApp = change<(input: TypedApp & { revision?: string }) => RecordOf<'CrmAccountingApp'>>()
