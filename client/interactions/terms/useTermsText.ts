import { useLanguage } from '#client/core/text/useLanguage.ts'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import { useText } from '#client/interactions/terms/copy.ts'
import type { WorkspaceSummary } from '#common/interactions/places.ts'
import type { InteractionTerms } from '#common/interactions/terms.ts'

/** The terms in words, in the order in which people read them. */
export function useTermsText(workspaces: readonly WorkspaceSummary[]) {
  const t = useText()
  const { language } = useLanguage()
  const labels: [key: keyof InteractionTerms, label: string][] = [
    ['fullInteraction', t('Full interaction')],
    ['taskHandoffMode', t('Task handoff')],
    ['channelMode', t('Shared channel')],
    ['storagePayerWorkspaceId', t('Storage payer')],
    ['storageLimitBytes', t('Storage limit')],
    ['allowCrossWorkspaceChat', t('Cross-workspace communication')],
    ['shareUsers', t('Participant directory')],
    ['allowMentions', t('Mentions')],
    ['allowAssignments', t('Cross-workspace assignment')],
    ['memberCanChat', t('Ordinary member posting')],
    ['memberCanMention', t('Ordinary member mentions')],
    ['memberCanAssign', t('Ordinary member assignment')],
    ['routerCanCreatePrivateTask', t('Private linked tasks')],
    ['assigneeVisibility', t('Assignee visibility')],
  ]
  const handoffModes = {
    ROUTED: t('A router passes each task on'),
    DIRECT: t('Tasks arrive in the shared space at once'),
  }
  const channelModes = {
    OPEN: t('Everybody who takes part writes'),
    ANNOUNCEMENTS: t('Only interaction admins write'),
    OFF: t('No shared channel'),
  }
  function valueOf(key: keyof InteractionTerms, terms: InteractionTerms) {
    if (key === 'taskHandoffMode') return handoffModes[terms[key]]
    if (key === 'channelMode') return channelModes[terms[key]]
    if (key === 'storagePayerWorkspaceId')
      return workspaces.find(({ id }) => id === terms[key])?.name ?? t('Selected workspace')
    if (key === 'storageLimitBytes') return formatFileSize(terms[key], language)
    if (key === 'assigneeVisibility')
      return terms[key] === 'EXPOSED' ? t('Exact assignee is visible') : t('Exact assignee stays private by default')
    return terms[key] === true ? t('Enabled') : t('Disabled')
  }
  return { labels, valueOf, handoffModes, channelModes }
}
