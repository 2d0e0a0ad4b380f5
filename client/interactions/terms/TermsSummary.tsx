import { AdditionalAccessRules } from '#client/interactions/terms/AdditionalAccessRules.tsx'
import { useText } from '#client/interactions/terms/copy.ts'
import { type TermsRow, TermsRows } from '#client/interactions/terms/TermsRows.tsx'
import { useTermsText } from '#client/interactions/terms/useTermsText.ts'
import type { Interaction } from '#common/interactions/functions.ts'
import type { InteractionTerms } from '#common/interactions/terms.ts'

/** What else decides stands among the additional rules. */
const shown: (keyof InteractionTerms)[] = [
  'taskHandoffMode',
  'channelMode',
  'storageLimitBytes',
  'allowCrossWorkspaceChat',
  'shareUsers',
  'allowMentions',
  'allowAssignments',
]

interface TermsSummaryProps {
  terms: InteractionTerms
  interaction: Pick<Interaction, 'sender_workspace' | 'receiver_workspace'>
}

/** All that two workspaces agree on, for reading. */
export function TermsSummary({ terms, interaction: { sender_workspace, receiver_workspace } }: TermsSummaryProps) {
  const t = useText()
  const { labels, valueOf } = useTermsText([sender_workspace, receiver_workspace])
  const mode = terms.fullInteraction ? t('Full member connection') : t('Controlled collaboration')
  const rows = labels.flatMap(([key, label]): TermsRow[] => (shown.includes(key) ? [[label, valueOf(key, terms)]] : []))
  return (
    <div className="grid gap-lg">
      <TermsRows rows={[[t('Workspace connection type'), mode], ...rows]} />
      <AdditionalAccessRules terms={terms} receiver={receiver_workspace} />
    </div>
  )
}
