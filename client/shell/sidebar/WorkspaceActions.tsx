/*
 * Offers settings, integrations and a new space for one workspace in the tree, which need not be
 * the open one. What appears depends on the access given by the context around it, and
 * WorkspaceTree puts a provider for that very workspace around each branch. Rendered outside such
 * a provider, it would go by the rights of another workspace.
 */
import { canOpenSettingsSection } from '#client/core/access/pageAccess.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { workspaceSettingsLabel, workspaceSettingsUrl } from '#client/shell/sidebar/workspaceSettings.ts'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { RiridaPlug } from '#client/ui/icons/RiridaPlug.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { PlaceAction } from '#client/ui/sidebar/PlaceMenu.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** What people do with one workspace among several. */
export default function WorkspaceActions({ workspace }: { workspace: RecordOf<'Workspace'> }) {
  const t = useText()
  const { language } = useLanguage()
  const access = useWorkspaceAccess()
  // The settings are those of the open workspace.
  const { openWorkspace } = useShellContext()!
  // Both settings items hand this id to openWorkspace together with the address, so that the
  // workspace is switched along with the page. The dialog for a new space gets the id directly and
  // needs no switch here.
  const { id } = workspace
  // Where the settings page is not registered, both items that lead to it are left out, whatever
  // the person's rights.
  const hasSettings = hasPage('WorkspaceSettings')
  return (
    <>
      {access.canOpenWorkspaceSettings && hasSettings && (
        <PlaceAction
          icon={RiridaSettings}
          label={workspaceSettingsLabel(workspace, language)}
          onSelect={() => openWorkspace(id, workspaceSettingsUrl(id))}
        />
      )}
      {canOpenSettingsSection(access, 'integrations') && hasSettings && (
        <PlaceAction
          icon={RiridaPlug}
          label={t('Integrations')}
          onSelect={() => openWorkspace(id, workspaceSettingsUrl(id, 'integrations'))}
        />
      )}
      {access.canManageSpaces && (
        <PlaceAction
          icon={RiridaPlus}
          label={t('Create Space')}
          onSelect={() => showSpaceDialog({ asks: 'new space', workspaceId: id })}
        />
      )}
    </>
  )
}
