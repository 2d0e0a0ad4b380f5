import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { usePurposeLabel } from '#client/crm/messaging/templates/usePurposeLabel.ts'
import type { MessageTemplatePurpose } from '#common/crm/messaging/templates/records.ts'

/** The newest version of each template of emails, and those that are chosen already. */
export function useEmailVersions(chosen: readonly string[], purpose?: MessageTemplatePurpose) {
  const { language } = useLanguage()
  const purposeLabel = usePurposeLabel()
  const templates = useRecords('CrmEmailTemplate', { query: { archived: false }, sort: 'name', limit: 500 })
  const newest = {
    definition_id: templates.records.map(({ id }) => id),
    version: [...new Set(templates.records.map(({ version }) => version))],
  }
  const versions = useRecords(
    'CrmEmailTemplateVersion',
    templates.records.length ? { query: newest, limit: 1000 } : null,
  )
  const kept = useRecords('CrmEmailTemplateVersion', chosen.length ? { query: { id: [...chosen] } } : null)
  const nameOf = new Map(templates.records.map(({ id, name, version }) => [id, { name, version }]))
  const offered = versions.records.filter(
    ({ id, definition_id, version }) => nameOf.get(definition_id)?.version === version && !chosen.includes(id),
  )
  const known = [...kept.records, ...offered].filter(each => !purpose || each.purpose === purpose)
  return {
    isLoading: templates.isLoading || versions.isLoading,
    versions: known.map(version => ({
      ...version,
      label: [
        nameOf.get(version.definition_id)?.name ?? version.subject,
        version.version.toLocaleString(language),
        ...(purpose ? [] : [purposeLabel(version.purpose)]),
        version.locale,
      ].join(' · '),
    })),
  }
}
