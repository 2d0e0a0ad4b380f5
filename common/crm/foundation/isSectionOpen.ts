import type { CrmCapabilities } from '#common/crm/foundation/functions.ts'
import type { CrmSectionKey } from '#common/crm/foundation/sections.ts'

/** What somebody has to be allowed before a section is offered. All others are for everybody who uses the CRM. */
const needs: { [Section in CrmSectionKey]?: keyof CrmCapabilities } = {
  'ai-assistance': 'assist',
  'api-completion': 'configure',
  'report-jobs': 'export',
  approvals: 'approveQuote',
  forecasts: 'forecasts',
  'forecast-planning': 'forecasts',
  'stage-playbooks': 'configure',
  'revenue-work': 'accounting',
  'iran-accounting': 'accounting',
  'service-routing': 'configure',
  campaigns: 'campaign',
  'email-campaigns': 'campaign',
  'growth-configuration': 'configure',
  'vault-import': 'import',
  automations: 'automate',
  imports: 'import',
  'quote-templates': 'configure',
  configuration: 'configure',
  'data-lifecycle': 'configure',
  accounting: 'accounting',
  'lead-scoring': 'configure',
  'lead-distribution': 'configure',
  'industry-starters': 'configure',
}

export function isSectionOpen(section: CrmSectionKey, capabilities: Partial<CrmCapabilities> = {}) {
  const need = needs[section]
  return !need || capabilities[need] === true
}
