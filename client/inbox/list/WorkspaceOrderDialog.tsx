import { DragDropContext } from '@hello-pangea/dnd'
import { useState } from 'react'
import type { WorkspaceOrder } from '#client/inbox/list/InboxMenu.tsx'
import { useText } from '#client/inbox/shared/copy.ts'
import { RiridaGrip } from '#client/ui/icons/RiridaGrip.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { SortableCard, SortableCards } from '#client/ui/kit/SortableCards.tsx'

interface WorkspaceOrderDialogProps extends WorkspaceOrder {
  onClose: () => void
}

/** Puts the workspaces of the inbox in order. */
export default function WorkspaceOrderDialog({ workspaces, save, onClose }: WorkspaceOrderDialogProps) {
  const t = useText()
  const [ordered, setOrdered] = useState(workspaces)
  return (
    <FormDialog
      title={t('Order of the workspaces')}
      saveLabel={t('Save')}
      save={() => save(ordered.map(({ id }) => id))}
      onClose={onClose}
    >
      <DragDropContext
        onDragEnd={({ source, destination }) => {
          if (!destination) return
          const next = [...ordered]
          next.splice(destination.index, 0, ...next.splice(source.index, 1))
          setOrdered(next)
        }}
      >
        <SortableCards id="workspaces" label={t('Order of the workspaces')}>
          {ordered.map(({ id, name }, at) => (
            <SortableCard key={id} id={id || 'personal'} index={at} label={name} role={t('Workspace')}>
              <span className="flex items-center gap-sm p-sm">
                <RiridaGrip size={16} />
                <bdi className="truncate">{name}</bdi>
              </span>
            </SortableCard>
          ))}
        </SortableCards>
      </DragDropContext>
    </FormDialog>
  )
}
