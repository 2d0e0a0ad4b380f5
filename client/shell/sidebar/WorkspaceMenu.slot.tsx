import { useState } from 'react'
import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { workspaces } from '#client/core/data/workspaces.ts'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { CreationDialog } from '#client/spaces/shared/CreationDialog.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { WorkspaceSelect } from '#client/ui/people/WorkspaceSelect.tsx'

/** The name of the workspace, which opens the others and makes new ones. */
export default function WorkspaceMenu() {
  const t = useText()
  const shell = useShellContext()
  // The same for every attempt: an answer that is lost on its way must not leave a second workspace behind.
  const [request, setRequest] = useState('')
  if (!shell) return null
  const { workspace, openWorkspace } = shell

  async function create(name: string) {
    const created = await workspaces.create({ name, client_request_id: request })
    publishEntityChange('Workspace', 'created', created, 'confirmed', request)
    void openWorkspace(created.id)
  }

  return (
    <>
      <WorkspaceSelect
        value={workspace?.id}
        workspaces={shell.workspaces}
        onValueChange={id => void openWorkspace(id)}
        triggerClassName="rd-os-workspace"
        action={{
          icon: <RiridaPlus size={16} />,
          label: t('New workspace'),
          onSelect: () => setRequest(newClientRequestId('workspace')),
        }}
      />
      {request && (
        <CreationDialog
          title={t('New workspace')}
          nameError={t('Workspace name is required.')}
          onClose={() => setRequest('')}
          onCreate={create}
        />
      )}
    </>
  )
}
