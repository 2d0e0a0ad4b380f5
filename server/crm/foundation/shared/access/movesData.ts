import { may, type Rule } from '#server/core/access.ts'

/** Those who use the CRM, and may bring data into it. */
export const importsToCrm: [Rule<unknown>, Rule<unknown>] = [may('crm.access'), may('importing')]

/** Those who use it, and may take data out of it: as files, or by programs that read it in their name. */
export const exportsFromCrm: [Rule<unknown>, Rule<unknown>] = [may('crm.access'), may('data.export')]
