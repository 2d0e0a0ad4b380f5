import { memo, Suspense } from 'react'
import { Link } from 'react-router'
import { OrlekButton } from '#client/assistant/shared/OrlekButton.tsx'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { ConnectionNote } from '#client/shell/frame/ConnectionNote.tsx'
import { useText } from '#client/shell/frame/copy.ts'
import { LazyAccountMenu } from '#client/shell/frame/LazyAccountMenu.ts'
import { Brand } from '#client/ui/Brand.tsx'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { WorkspaceIdentity } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { RiridaChevronsUpDown } from '#client/ui/icons/RiridaChevronsUpDown.ts'
import { RiridaSearch } from '#client/ui/icons/RiridaSearch.ts'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'

const WorkspaceMenu = lazyPage(() => import('#client/shell/sidebar/WorkspaceMenu.tsx'), 'WorkspaceMenu')

const SimpleViewSwitch = lazyPage(() => import('#client/shell/simple/SimpleViewSwitch.tsx'), 'SimpleViewSwitch')

const isApple = /Mac|iPhone|iPad/.test(navigator.platform)

interface TopBarProps {
  hasSearch: boolean
  /** There is no sidebar that shows the brand. */
  isSimple: boolean
  /** The page has all it needs: now comes what nobody sees at once. */
  isSettled: boolean
}

/** Drawn anew only for its own sake, as the other parts of the frame: pages come and go beside them. */
export const TopBar = memo(function TopBar({ hasSearch, isSimple, isSettled }: TopBarProps) {
  const t = useText()
  const openSearch = () => dispatchAppEvent('ririda:open-search', null)
  return (
    <header className="rd-os-topbar">
      {isSimple ? (
        <div className="flex min-w-0 items-center gap-xl">
          <Link to="/" className="sidebar-brand">
            <Brand />
          </Link>
          <WorkspaceButton />
        </div>
      ) : (
        <WorkspaceButton />
      )}
      {hasSearch && (
        <button type="button" className="rd-os-search" aria-keyshortcuts="Control+K Meta+K" onClick={openSearch}>
          <RiridaSearch size={16} />
          <span className="truncate">{t('Search or jump to…')}</span>
          <kbd aria-hidden>{isApple ? '⌘ K' : 'Ctrl K'}</kbd>
        </button>
      )}
      <div className="col-start-3 flex items-center gap-sm justify-self-end">
        <ViewSwitch isSettled={isSettled} />
        <ConnectionNote />
        <OrlekButton />
        <Slot name="TopBar" with={{}} />
        <AccountButton />
      </div>
    </header>
  )
})

/** Has its room from the start, so that nothing in the bar moves when it comes. */
function ViewSwitch({ isSettled }: Pick<TopBarProps, 'isSettled'>) {
  const t = useText()
  const { available } = useSimpleView()
  if (!available) return null
  const room = (
    <span aria-hidden className="rd-os-view invisible">
      {t('Advanced')}
      <i className="w-[28px]" />
    </span>
  )
  return isSettled ? (
    <Suspense fallback={room}>
      <SimpleViewSwitch />
    </Suspense>
  ) : (
    room
  )
}

/** Where the person is, and the way to their other workspaces. */
function WorkspaceButton() {
  const t = useText()
  const { workspace } = useShellContext()!
  const late = useLateLayer(WorkspaceMenu.preload)
  if (!workspace) return null
  const button = (
    <button type="button" className="rd-os-workspace" {...(!late.isLoaded && late.reach)}>
      <WorkspaceIdentity workspace={workspace} />
      <span className="sr-only">{t('Choose workspace')}</span>
      <RiridaChevronsUpDown size={14} />
    </button>
  )
  return late.isLoaded ? <WorkspaceMenu {...late.layer}>{button}</WorkspaceMenu> : button
}

function AccountButton() {
  const t = useText()
  const { user } = useShellContext()!
  const late = useLateLayer(LazyAccountMenu.preload)
  const button = (
    <button type="button" aria-label={t('Your account')} className="rounded-full" {...(!late.isLoaded && late.reach)}>
      <PersonAvatar aria-hidden profile={user} size={28} />
    </button>
  )
  return late.isLoaded ? <LazyAccountMenu {...late.layer}>{button}</LazyAccountMenu> : button
}
