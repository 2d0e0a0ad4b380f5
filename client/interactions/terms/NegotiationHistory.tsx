import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/interactions/terms/copy.ts'
import { useTermsText } from '#client/interactions/terms/useTermsText.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import type { InteractionProposal } from '#common/interactions/functions.ts'
import type { WorkspaceSummary } from '#common/interactions/places.ts'

interface NegotiationHistoryProps {
  proposals: readonly InteractionProposal[]
  workspaces: readonly WorkspaceSummary[]
}

/** Every version that was proposed, and what it has changed. */
export function NegotiationHistory({ proposals, workspaces }: NegotiationHistoryProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { labels, valueOf } = useTermsText(workspaces)
  if (!proposals.length) return null

  const versions = proposals.toSorted((one, other) => Number(other.revision) - Number(one.revision))
  const nameOf = (id: string) => workspaces.find(workspace => workspace.id === id)?.name ?? t('Workspace')
  const statuses = {
    PENDING: t('Waiting'),
    COUNTERED: t('Answered with other terms'),
    ACCEPTED: t('Accepted'),
    DECLINED: t('Declined'),
    WITHDRAWN: t('Withdrawn'),
    EXPIRED: t('Expired'),
  }
  const sumUp = ({ participant_config }: InteractionProposal) =>
    Object.entries(participant_config)
      .map(([id, people]) => {
        const count = (role: string) => people.filter(person => person.role === role).length
        return t(
          '{0}: {1} people · {2} admins · {3} routers',
          nameOf(id),
          people.length,
          count('ADMIN'),
          count('ROUTER'),
        )
      })
      .join(language === 'fa' ? '، ' : ' · ')

  function changesOf(version: InteractionProposal, previous: InteractionProposal | undefined) {
    if (!previous) return [t('Initial proposal')]
    const people = sumUp(version)
    return [
      ...(people === sumUp(previous) ? [] : [t('Participants: {0}', people)]),
      ...labels
        .filter(([key]) => version.terms[key] !== previous.terms[key])
        .map(([key, label]) => `${label}: ${valueOf(key, version.terms)}`),
    ]
  }

  return (
    <section className="grid gap-md">
      <SectionHeader
        title={t('Negotiation history')}
        description={t(
          'Newest version first. Each version shows who sent it and what changed from the previous proposal.',
        )}
      />
      <ol className="grid gap-md">
        {versions.map((version, at) => (
          <li key={version.id} className="grid gap-xs border-b pb-md last:border-0">
            <div className="flex flex-wrap items-center gap-sm">
              <Badge variant="outline">{`v${version.revision}`}</Badge>
              <bdi className="font-medium">{nameOf(version.author_workspace_id)}</bdi>
              <bdi className="text-muted">{version.author_email}</bdi>
            </div>
            <p className="type-caption text-muted">
              {[
                formatDate(version.created_at, { dateStyle: 'medium', timeStyle: 'short' }),
                statuses[version.status] ?? version.status,
              ].join(' · ')}
            </p>
            {version.message && (
              <p dir="auto" className="whitespace-pre-wrap">
                {version.message}
              </p>
            )}
            {version.answer && (
              <p dir="auto" className="whitespace-pre-wrap">
                {t('Answer: {0}', version.answer)}
              </p>
            )}
            <ul className="list-disc ps-lg text-muted">
              {changesOf(version, versions[at + 1]).map(change => (
                <li key={change}>{change}</li>
              ))}
            </ul>
          </li>
        ))}
      </ol>
    </section>
  )
}
