import { hasPermission, type Permissions } from '#common/access/permissions.ts'
import { automationRequiredApps, type AutomationRule } from '#common/automations/requiredApps.ts'

/** Whether somebody who is in the workspace may not use the customers with which a rule works. It can do nothing as them. */
export const lacksCustomers = ({ permissions }: { permissions: Permissions }, rule: AutomationRule) =>
  automationRequiredApps(rule).includes('crm') && !hasPermission(permissions, 'crm.access')
