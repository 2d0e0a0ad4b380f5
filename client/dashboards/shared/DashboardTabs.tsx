import '#client/ui/kit/Tabs.css'
import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useText } from '#client/dashboards/shared/copy.ts'
import { FIRST_DASHBOARD_NAME } from '#common/dashboards/saved/firstDashboard.ts'
import { isOfWorkspace } from '#common/dashboards/saved/isOfWorkspace.ts'

interface DashboardTabsProps {
  /** "Dashboards" is the person's own one. The others are those of the workspace, by their ids. */
  current: string
}

/** Leads from somebody's own figures to those that are the same for the whole workspace, and back. */
export function DashboardTabs({ current }: DashboardTabsProps) {
  const t = useText()
  const isGuest = useWorkspaceAccess().roleTier === 'guest' // they have only their own
  const { records } = useRecords('Dashboard', isGuest ? null : { sort: 'name' })
  const tabs = [
    ...(hasPage('Dashboards') ? [{ id: 'Dashboards', name: t('Mine'), address: createPageUrl('Dashboards') }] : []),
    ...records.filter(isOfWorkspace).map(({ id, name }) => ({
      id,
      name: name === FIRST_DASHBOARD_NAME ? t('Work') : name,
      address: createPageUrl('DashboardView', { id }),
    })),
  ]
  // It stands there from the start, so that nothing below moves once the others are known.
  if (isGuest) return
  return (
    <nav aria-label={t('Dashboards')} className="rd-tabs">
      {tabs.map(({ id, name, address }) => (
        <Link key={id} to={address} aria-current={id === current ? 'page' : undefined} className="rd-tab" dir="auto">
          {name}
        </Link>
      ))}
    </nav>
  )
}
