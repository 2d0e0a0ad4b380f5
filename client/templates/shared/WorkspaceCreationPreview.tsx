import '#client/templates/shared/templates.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { SidebarListRow } from '#client/shell/shared/SidebarListRow.tsx'
import { SidebarRow } from '#client/shell/shared/SidebarRow.tsx'
import { SidebarSpaceIcon, SidebarSpaceLabel } from '#client/shell/shared/SidebarSpace.tsx'
import { useText } from '#client/templates/copy.ts'
import { templateListPages } from '#client/templates/shared/templateListPages.tsx'
import { WorkspaceIdentity } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { CreationBrowserPreview } from '#client/ui/preview/CreationBrowserPreview.tsx'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import type { TemplateItem } from '#common/templates/catalogue.ts'

interface WorkspaceCreationPreviewProps {
  /** What the form says of the workspace so far. */
  name: string
  logoUrl?: string
  /** What fills its first space. */
  pack: TemplateItem
}

/** The workspace that somebody is about to make, with the lists of its first space. */
export default function WorkspaceCreationPreview({ name, logoUrl, pack }: WorkspaceCreationPreviewProps) {
  const t = useText()
  const { language } = useLanguage()
  const workspace = { name: name.trim() || t('Your workspace'), logo_url: logoUrl }
  return (
    <CreationBrowserPreview
      previewKey={pack.id}
      breadcrumb={pack.name}
      pages={[
        {
          id: 'workspace',
          label: workspace.name,
          accessibleLabel: [workspace.name, pack.name, ...pack.lists.map(list => list.name)].join(', '),
          content: (
            <div className="template-place">
              <WorkspaceIdentity workspace={workspace} />
              <div>
                <SidebarRow>
                  <span>
                    <SidebarSpaceIcon space={pack} expanded />
                    <SidebarSpaceLabel space={pack} language={language} />
                  </span>
                </SidebarRow>
                {pack.lists.map(list => (
                  <SidebarRow key={list.id} level={1}>
                    <span>
                      <SidebarListRow list={{ name: list.name }} language={language} count={list.tasks.length} />
                    </span>
                  </SidebarRow>
                ))}
              </div>
              <p className="template-statuses">
                {pack.statuses?.map(status => (
                  <StatusPill key={status.value} status={status} />
                ))}
              </p>
            </div>
          ),
        },
        ...templateListPages(pack),
      ]}
    />
  )
}
