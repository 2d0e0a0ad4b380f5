import type { Queries } from '#server/core/database/database.ts'

export interface OwedRow {
  id: string
  outstanding: string | null
  currency: string | null
  unit: string | null
  due: string | null
  account: string | null
  records: string[]
}

/** Open invoices of these connections that are linked to records, with the ids of these. Whether somebody reads them is not asked here. */
export const findOwedRows = ({ query }: Queries, workspace: string, connections: readonly string[]) =>
  query<OwedRow>(
    `select invoice.id, invoice.doc->>'outstanding' outstanding, invoice.doc->>'currency' currency,
      invoice.doc->>'amountUnit' unit, invoice.doc->>'dueOn' due, invoice.series account, links.records
    from (
      select doc->>'resource_id' resource, array_agg(parent order by created) records from record
      where home = $1 and kind = 'CrmAccountingLink' and doc->'retired' = 'false' group by 1
    ) links join record invoice on invoice.id = links.resource
    where invoice.open and invoice.kind = 'CrmAccountingResource' and invoice.parent = any($2)`,
    [workspace, connections],
  )
