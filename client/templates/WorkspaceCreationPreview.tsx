/*
 * Shows what a workspace will look like while somebody still fills in the form for it. The first
 * page is a small sidebar, holding either the space and lists of the chosen template or the
 * personal list of the owner. With a template, the pages from templateListPages follow it. Nothing
 * is stored or fetched here: all of it comes from the props and changes as the form does.
 */
import '#client/templates/shared/templates.css'
import type { ReactElement } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/templates/copy.ts'
import { templateListPages } from '#client/templates/templateListPages.tsx'
import { WorkspaceIdentity } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { CreationBrowserPreview } from '#client/ui/preview/CreationBrowserPreview.tsx'
import { SidebarListRow } from '#client/ui/sidebar/SidebarListRow.tsx'
import { SidebarRow } from '#client/ui/sidebar/SidebarRow.tsx'
import { SidebarSpaceIcon, SidebarSpaceLabel } from '#client/ui/sidebar/SidebarSpace.tsx'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import type { TemplateItem } from '#common/templates/catalogue.ts'

/**
 * The form may hand these over unfinished: an empty name and a missing template both have
 * something to show in their place.
 */
export interface WorkspaceCreationPreviewProps {
  /** What the form says of the workspace so far. */
  name: string
  logoUrl?: string
  /** What fills its first space. */
  pack?: TemplateItem
  /** How many tasks are in the personal list of its owner. */
  ownTasks?: number
}

/** The workspace that somebody is about to make, with the lists of its first space. */
export default function WorkspaceCreationPreview({ name, logoUrl, pack, ownTasks }: WorkspaceCreationPreviewProps) {
  const t = useText()
  const { language } = useLanguage()
  // A name that is empty or just spaces becomes the words for Your workspace, so the heading and
  // the page label are not blank. Otherwise the spaces around it are cut off.
  const workspace = { name: name.trim() || t('Your workspace'), logo_url: logoUrl }
  // Makes one sidebar line for a list, used both for the lists of a template and for the personal
  // list. A count of 0 becomes null, so an empty list is given no number. Lists of a template pass
  // level 1 to stand beneath their space, and the personal list passes none.
  const row = (list: string, count: number, level?: number): ReactElement => (
    <SidebarRow key={list} level={level}>
      <span>
        <SidebarListRow list={{ name: list }} language={language} count={count || null} />
      </span>
    </SidebarRow>
  )
  // The preview key follows the template, with scratch for none. The accessible label joins the
  // names and skips missing ones: a workspace Studio with a template Software and its lists Bugs
  // and Plans reads "Studio, Software, Bugs, Plans", and without a template just "Studio". The
  // number of own tasks matters only without a template, and there 0 or no number gives the line
  // that nothing is here yet.
  return (
    <CreationBrowserPreview
      previewKey={pack?.id ?? 'scratch'}
      breadcrumb={pack?.name ?? t('Start from scratch')}
      pages={[
        {
          id: 'workspace',
          label: workspace.name,
          accessibleLabel: [workspace.name, pack?.name, ...(pack?.lists ?? []).map(list => list.name)]
            .filter(Boolean)
            .join(', '),
          content: (
            <div className="template-place">
              <WorkspaceIdentity workspace={workspace} />
              {pack && (
                <div>
                  <SidebarRow>
                    <span>
                      <SidebarSpaceIcon space={pack} expanded />
                      <SidebarSpaceLabel space={pack} language={language} />
                    </span>
                  </SidebarRow>
                  {pack.lists.map(list => row(list.name, list.tasks.length, 1))}
                </div>
              )}
              {!pack && (ownTasks ? row(t('Personal List'), ownTasks) : <p>{t('Nothing here yet.')}</p>)}
              {pack?.statuses && (
                <p className="template-statuses">
                  {pack.statuses.map(status => (
                    <StatusPill key={status.value} status={status} />
                  ))}
                </p>
              )}
            </div>
          ),
        },
        ...(pack ? templateListPages(pack) : []),
      ]}
    />
  )
}
