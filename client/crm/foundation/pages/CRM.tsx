/*
 * Decides what the CRM address shows: a loader until workspace and account are known, a link when
 * the address names another workspace, and otherwise the main screen. The screen's key joins
 * account and workspace, so a change of either mounts it anew.
 */
import { useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/foundation/copy.ts'
import { CrmMainScreen } from '#client/crm/foundation/CrmMainScreen.tsx'
import type { CrmPlace } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmWorkspaceLink } from '#client/shell/shared/CrmWorkspaceLink.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

/** Customers, sales and support, unless the address is about another workspace than the open one. */
export default function CRM() {
  const t = useText()
  const { workspace, loading, accountId } = useWorkspaceAccess()
  const [query] = useSearchParams()
  // Null when the address names no workspace; the open one is then used.
  const asked = query.get('workspace')
  if (loading || !workspace?.id || !accountId) return <PageLoader page kind="crm" label={t('Loading workspace…')} />
  if (asked && asked !== workspace.id) return <CrmWorkspaceLink workspaceId={asked} target={`/CRM?${query}`} />
  // Nothing of one workspace is left for another.
  return <CrmMainScreen key={`${accountId} ${workspace.id}`} addressOf={addressOf} />
}

/**
 * Defined outside the component, so the screen gets the same function on every render.
 */
const addressOf = (place: CrmPlace) => createPageUrl('CRM', { ...place })
