/*
 * Fills the menu of the spaces section, which loads it lazily. A toggle for the section comes
 * first, then the making of a space, then links to pages. Making a space needs both the permission
 * and a known workspace, since the dialog is told where the space belongs. The links stand there
 * for everybody.
 */
import { useNavigate } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { RiridaSpaces } from '#client/ui/icons/RiridaSpaces.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { PlaceAction } from '#client/ui/sidebar/PlaceMenu.tsx'
import { SectionToggle } from '#client/ui/sidebar/SectionToggle.tsx'

/** From the spaces to the pages about them, and to all that the sidebar has no room for. */
export default function SpacesActions() {
  const t = useText()
  const navigate = useNavigate()
  const { canManageSpaces } = useWorkspaceAccess()
  const workspaceId = useShellContext()?.workspace?.id
  // Gives back a handler and does not navigate itself, so it can be called while rendering. For
  // example, open('Spaces') makes the function that goes there once the item is chosen.
  const open = (page: string, query?: Record<string, string>) => () => navigate(createPageUrl(page, query))
  return (
    <>
      <SectionToggle name="spaces" />
      {canManageSpaces && workspaceId && (
        <PlaceAction
          icon={RiridaPlus}
          label={t('Create Space')}
          onSelect={() => showSpaceDialog({ asks: 'new space', workspaceId })}
        />
      )}
      <PlaceAction icon={RiridaSpaces} label={t('All spaces')} onSelect={open('Spaces')} />
      <PlaceAction icon={RiridaTrash} label={t('Deleted items')} onSelect={open('DeletedItems')} />
      <PlaceAction
        icon={RiridaSliders}
        label={t('Customize sidebar')}
        onSelect={open('HomeMore', { mode: 'customize' })}
      />
    </>
  )
}
