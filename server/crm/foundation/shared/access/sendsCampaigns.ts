import { may, type Rule } from '#server/core/access.ts'

/** Those who use the CRM, and may write to many customers at once. */
export const sendsCampaigns: [Rule<unknown>, Rule<unknown>] = [may('crm.access'), may('crm.campaigns')]
