import { AdditionalAccessRules } from '#client/interactions/terms/AdditionalAccessRules.tsx'
import { InteractionModePicker } from '#client/interactions/terms/InteractionModePicker.tsx'
import { useTermsText } from '#client/interactions/terms/useTermsText.ts'
import type { Interaction } from '#common/interactions/functions.ts'
import type { InteractionTerms } from '#common/interactions/terms.ts'

/** What else decides stands among the additional rules. */
const shown: (keyof InteractionTerms)[] = [
  'taskHandoffMode',
  'channelMode',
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
  const { labels, valueOf } = useTermsText([sender_workspace, receiver_workspace])
  return (
    <div className="grid gap-lg">
      <InteractionModePicker terms={terms} />
      <dl className="grid gap-xs">
        {labels
          .filter(([key]) => shown.includes(key))
          .map(([key, label]) => (
            <div key={key} className="flex flex-wrap justify-between gap-x-md">
              <dt className="text-muted">{label}</dt>
              <dd>{valueOf(key, terms)}</dd>
            </div>
          ))}
      </dl>
      <AdditionalAccessRules terms={terms} receiver={receiver_workspace} />
    </div>
  )
}
