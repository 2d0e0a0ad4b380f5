import { useText } from '#client/interactions/terms/copy.ts'
import { type TermsRow, TermsRows } from '#client/interactions/terms/TermsRows.tsx'
import type { WorkspaceSummary } from '#common/interactions/places.ts'
import type { InteractionTerms } from '#common/interactions/terms.ts'

interface AdditionalAccessRulesProps {
  terms: InteractionTerms
  receiver: Pick<WorkspaceSummary, 'name'>
}

/** What people may do who hold no special role, and what stays private. */
export function AdditionalAccessRules({ terms, receiver }: AdditionalAccessRulesProps) {
  const t = useText()
  const mayMention = terms.allowMentions && terms.memberCanMention !== false
  const mayAssign = terms.allowAssignments && terms.memberCanAssign === true
  const isExposed = terms.assigneeVisibility === 'EXPOSED'
  const rows: TermsRow[] = [
    [t('Ordinary-member mentions'), mayMention ? t('Allowed') : t('Not allowed')],
    [t('Ordinary-member assignment'), mayAssign ? t('Allowed with list access') : t('Not allowed')],
    [
      t('Private linked tasks in {0}', receiver.name),
      terms.routerCanCreatePrivateTask === false ? t('Not allowed') : t('Routers may create them'),
    ],
    [
      t('Exact receiving assignee'),
      isExposed ? t('Visible by default when the person is shared') : t('Private by default'),
    ],
  ]
  return (
    <section className="grid gap-xs">
      <h3 className="font-medium">{t('Additional access rules')}</h3>
      <TermsRows rows={rows} />
    </section>
  )
}
