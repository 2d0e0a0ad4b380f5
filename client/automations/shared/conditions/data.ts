import { callable } from '#client/core/data/serverFunctions.ts'
import { findUsualCurrency as find } from '#common/automations/rules/functions.ts'

export const { findUsualCurrency } = callable({ findUsualCurrency: find })
