import { type ReactNode, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/interactions/finding/copy.ts'
import { useFoundWorkspaces } from '#client/interactions/finding/useFoundWorkspaces.ts'
import { interactionErrorText } from '#client/interactions/interactionErrorText.ts'
import { WorkspaceIdentity } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'
import type { FoundWorkspace } from '#common/interactions/functions.ts'

interface WorkspaceFinderProps {
  /** What the found workspace is for: other ones can be blocked than can be asked. */
  purpose: 'connect' | 'block'
  workspaceId: string
  chosenId?: string
  /** Those that need not be offered any more. */
  leftOut?: readonly string[]
  onChoose: (workspace: FoundWorkspace) => void
  /** Stands there as long as the chosen one is not among those that are found. */
  children?: ReactNode
}

/** Finds other workspaces by their names. */
export function WorkspaceFinder(props: WorkspaceFinderProps) {
  const { purpose, workspaceId, chosenId, leftOut = [], onChoose, children } = props
  const t = useText()
  const { language } = useLanguage()
  const [search, setSearch] = useState('')
  const { workspaces, isLoading, error, retry } = useFoundWorkspaces(purpose, workspaceId, search)
  const offered = workspaces.filter(({ id }) => !leftOut.includes(id))
  return (
    <div className="grid gap-sm">
      <RiridaSearchInput
        value={search}
        aria-label={t('Search workspaces')}
        placeholder={t('Search workspaces')}
        onChange={event => setSearch(event.target.value)}
        // Otherwise it would send the form around it.
        onKeyDown={event => event.key === 'Enter' && event.preventDefault()}
      />
      {!!error && (
        <Notice tone="danger" onRetry={retry}>
          {interactionErrorText(error, language)}
        </Notice>
      )}
      {!offered.some(({ id }) => id === chosenId) && children}
      {offered.length > 0 && (
        <ul className="grid gap-xs" aria-busy={isLoading}>
          {offered.map(workspace => (
            <li key={workspace.id}>
              <FoundRow workspace={workspace} isChosen={workspace.id === chosenId} onChoose={onChoose} />
            </li>
          ))}
        </ul>
      )}
      {!offered.length && isLoading && <Spinner label={t('Searching…')} />}
      {!offered.length && !isLoading && !error && search.trim() && (
        <p className="text-muted">{t('No workspace was found. Its owner may have hidden it.')}</p>
      )}
    </div>
  )
}

interface FoundRowProps {
  workspace: FoundWorkspace
  isChosen: boolean
  onChoose: (workspace: FoundWorkspace) => void
}

function FoundRow({ workspace, isChosen, onChoose }: FoundRowProps) {
  const t = useText()
  const count = Math.max(0, Number(workspace.mutual_member_count) || 0)
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      className={classNames(
        'flex w-full items-center gap-sm rounded-md p-sm text-start hover:bg-hover',
        isChosen && 'outline outline-primary-action',
      )}
      onClick={() => onChoose(workspace)}
    >
      <WorkspaceIdentity
        workspace={workspace}
        className="flex-1"
        detail={
          <>
            {workspace.owner_name && t('Owned by {0}', workspace.owner_name)}
            {workspace.owner_name && count > 0 && ' · '}
            {count > 0 && t('{0} mutual {1}', count, count === 1 ? t('member') : t('members'))}
          </>
        }
      />
      {isChosen && <CheckGlyph />}
    </button>
  )
}
