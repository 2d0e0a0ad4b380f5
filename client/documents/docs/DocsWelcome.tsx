import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { openNewDoc } from '#client/documents/docs/openNewDoc.ts'
import type { useDocTree } from '#client/documents/docs/useDocTree.ts'
import { RiridaDocs } from '#client/ui/icons/RiridaDocs.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'

const SHOWN = 12

interface DocsWelcomeProps {
  tree: ReturnType<typeof useDocTree>
  workspaceName: string
  mayAdd: boolean
}

/** Stands beside the tree while no document is open: what was changed last. */
export function DocsWelcome({ tree, workspaceName, mayAdd }: DocsWelcomeProps) {
  const t = useText()
  const ageLabel = useAgeLabel()
  const docs = tree.nodes.flatMap(({ doc }) => doc ?? [])
  const latest = docs.toSorted((one, other) => other.updated_date.localeCompare(one.updated_date)).slice(0, SHOWN)
  const add = mayAdd && <Button onClick={() => openNewDoc({})}>{t('New document')}</Button>
  if (!docs.length && (tree.isLoading || tree.error)) return <UnreadRecords error={tree.error} reload={tree.reload} />
  if (!docs.length)
    return (
      <AppEmptyState
        illustration={<EmptyListDrawing />}
        title={t('No documents yet')}
        description={t('Build a living knowledge base for {0}.', workspaceName)}
        action={add}
      />
    )
  return (
    <section className="docs-welcome">
      <AppPageHeader
        title={t('Docs')}
        description={t('Build a living knowledge base for {0}.', workspaceName)}
        actions={add}
      />
      <h2>{t('Changed last')}</h2>
      <ul>
        {latest.map(({ id, title, updated_date, corrected_by }) => (
          <li key={id}>
            <Link to={createPageUrl('Docs', { doc_id: id })}>
              <RiridaDocs size={16} aria-hidden />
              <bdi>{title}</bdi>
              <small>{joinFacts([corrected_by && t('Corrected'), ageLabel(updated_date)])}</small>
            </Link>
          </li>
        ))}
      </ul>
    </section>
  )
}
