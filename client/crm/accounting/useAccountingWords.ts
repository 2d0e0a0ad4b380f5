/*
 * Gathers the wording for accounting codes in one memoized object. Most of it is plain tables from
 * code to phrase, which callers index themselves. Two functions beside them take looser input: a
 * stored status may be missing or unfamiliar, and an origin is sorted into one of two phrases.
 */
import { useMemo } from 'react'
import { useText } from '#client/crm/accounting/copy.ts'
import type { AccountingMode, AccountingResourceType, FinancialAccessGrant } from '#common/crm/accounting/records.ts'
import type { BlockingReason, RowClassification } from '#common/crm/accounting/reviewedRows.ts'

/** What the codes of accounting are called. */
export function useAccountingWords() {
  const t = useText()
  return useMemo(() => {
    // Typed over the whole union, as are the four tables below, so a code added to the shared
    // types fails to compile until it has a phrase here.
    const types: Record<AccountingResourceType, string> = {
      CUSTOMER_ACCOUNT: t('Customer account'),
      INVOICE: t('Invoice reference'),
      PAYMENT: t('Payment reference'),
      CREDIT_NOTE: t('Credit-note reference'),
    }
    const modes: Record<AccountingMode, string> = {
      ODOO18: t('Odoo 18 reviewed draft invoices'),
      REFERENCE_IMPORT: t('Reviewed file imports'),
      AUTHENTICATED_BRIDGE: t('Authenticated system push'),
    }
    const grants: Record<FinancialAccessGrant, string> = {
      INVOICE_CREATE: t('Create reviewed draft invoices'),
      READ: t('Read financial references'),
      ASSOCIATE: t('Associate customer and case references'),
      INGEST: t('Import or push observations'),
    }
    const classifications: Record<RowClassification, string> = {
      CONFLICT: t('Conflict; entire batch blocked'),
      NEW: t('New original reference'),
      UPDATE: t('New original observation'),
      ALREADY_OBSERVED: t('Already observed; unchanged'),
      DUPLICATE_IN_BATCH: t('Exact duplicate in this batch'),
    }
    const reasons: Record<BlockingReason, string> = {
      MULTIPLE_SOURCE_VERSIONS: t('More than one source version'),
      SOURCE_VERSION_REUSED: t('An original version was reused with changed facts'),
      ORIGINAL_REVISION_CHANGED: t('The current original revision changed'),
    }
    /** Of those that have a meaning here. Others stand as the source has written them. */
    const states = {
      DRAFT: t('Draft'),
      POSTED: t('Posted'),
      PAID: t('Paid'),
      CANCELLED: t('Cancelled'),
    }
    /** The same of a status as it is stored. Those of accounts in Odoo are ours too. */
    const words: Partial<Record<string, string>> = { ...states, ACTIVE: t('Active') }
    // PAID gives the word for paid, a status that is not in the table comes back exactly as
    // stored, and a missing one gives an empty string.
    const statusOf = (status = '') => words[status] ?? status
    // Only MANUAL_SOURCE counts as an import; every other origin reads as a push.
    const originOf = (origin: string) =>
      origin === 'MANUAL_SOURCE' ? t('Reviewed import') : t('Authenticated system push')
    // The table of states goes out without ACTIVE, which only statusOf knows, so whoever lists the
    // states does not offer it.
    return { types, modes, grants, classifications, reasons, states, statusOf, originOf }
  }, [t])
}
