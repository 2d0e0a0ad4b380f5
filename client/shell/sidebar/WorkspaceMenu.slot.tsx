/*
 * Shows the select for workspaces, with an action that opens the dialog for a new one. Picking a
 * workspace and having made one both end in the same function, which opens it by its id.
 */
import { useState } from 'react'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { NewWorkspaceDialog } from '#client/shell/sidebar/NewWorkspaceDialog.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { WorkspaceSelect } from '#client/ui/people/WorkspaceSelect.tsx'

/** The name of the workspace, which opens the others and makes new ones. */
export default function WorkspaceMenu() {
  const t = useText()
  const shell = useShellContext()
  // The dialog is mounted only while this is true, so its own state starts anew each time.
  const [isCreating, setIsCreating] = useState(false)
  if (!shell) return null
  const { workspace, workspaces, openWorkspace } = shell
  const open = (id: string) => void openWorkspace(id)
  return (
    <>
      <WorkspaceSelect
        value={workspace?.id}
        workspaces={workspaces}
        onValueChange={open}
        triggerClassName="rd-os-workspace"
        action={{ icon: <RiridaPlus size={16} />, label: t('New workspace'), onSelect: () => setIsCreating(true) }}
      />
      {isCreating && <NewWorkspaceDialog onClose={() => setIsCreating(false)} onCreated={open} />}
    </>
  )
}
