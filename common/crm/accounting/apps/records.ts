import type { InvoiceState } from '#common/crm/accounting/records.ts'

/** Programs in which companies keep their books, as their makers call them. */
export const ACCOUNTING_APP_VENDORS = {
  SEPIDAR: 'Sepidar',
  RAYVARZ: 'Rayvarz',
  RAHKARAN: 'Rahkaran',
  HOLOO: 'Holoo',
  MAHAK: 'Mahak',
  PARMIS: 'Parmis',
  HESABFA: 'Hesabfa',
  OTHER: null,
} as const
export type AccountingAppVendor = keyof typeof ACCOUNTING_APP_VENDORS
export const ACCOUNTING_APP_IDS = Object.keys(ACCOUNTING_APP_VENDORS) as AccountingAppVendor[]

/** How its invoices are read: by the interface of Sepidar, or by one that a contract describes. */
export const ACCOUNTING_APP_TRANSPORTS = ['SEPIDAR_V112', 'MAPPED_JSON_READ'] as const
export type AccountingAppTransport = (typeof ACCOUNTING_APP_TRANSPORTS)[number]
export const SEPIDAR_API = 112

/** Its ids are numbers at Sepidar, and texts elsewhere. */
export interface CurrencyMapping {
  providerCurrencyId: number | string
  currency: string
  amountUnit: string
}
export interface StateMapping {
  providerState: number | string
  status: InvoiceState
}

/** What a read by contract looks like: whoever fills it in has the documentation of the program at hand. */
export const DEFAULT_READ_CONTRACT = {
  operations: [
    {
      resourceType: 'INVOICE',
      endpoint: '/REPLACE_WITH_DOCUMENTED_READ_PATH',
      method: 'GET',
      rowsPath: 'Result',
      totalPath: 'Total',
      offsetPath: 'Offset',
      limitPath: 'Limit',
      offsetParam: 'offset',
      limitParam: 'limit',
      fields: {
        id: 'InvoiceID',
        version: 'Version',
        number: 'Number',
        currency: 'CurrencyRef',
        state: 'State',
        total: 'NetPrice',
        paid: 'TotalReceivedAmount',
        outstanding: 'RemainingAmount',
        accountId: 'CustomerRef',
      },
    },
  ],
}
export interface ReadContract {
  operations: object[]
}

declare module '#common/core/records.ts' {
  interface Records {
    /** Which program stands behind a connection whose invoices are pushed, and how a bridge at the company reads them. It holds no secret. */
    CrmAccountingApp: {
      connection_id: string
      vendor: AccountingAppVendor
      productVersion: string
      transport: AccountingAppTransport
      apiVersion: number | null
      currencyMapping: CurrencyMapping[]
      stateMapping: StateMapping[]
      readContract: ReadContract | null
      /** That of the connection when somebody has looked at this last. */
      sourceGeneration: number
      /** So was the connection then. */
      disconnected?: boolean
    }
  }
}
