import { useText } from '#client/documents/boards/copy.ts'
import { deleteBoard, renameBoard } from '#client/documents/boards/data.ts'
import { EditRequestAction } from '#client/sharing/shared/EditRequestAction.tsx'
import { openSharing } from '#client/sharing/shared/openSharing.ts'
import { useOwnLevel } from '#client/sharing/shared/useOwnLevel.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { allows } from '#common/access/reach.ts'
import type { RecordOf } from '#common/core/records.ts'

interface BoardMenuProps {
  board: RecordOf<'Canvas'>
  onDeleted?: () => void
}

export function BoardMenu(props: BoardMenuProps) {
  const t = useText()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Actions for {0}', props.board.title)}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <Actions {...props} />
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

/** Only an open menu asks how far the person gets with the board. */
function Actions({ board, onDeleted }: BoardMenuProps) {
  const { id, title } = board
  const t = useText()
  const level = useOwnLevel({ kind: 'Canvas', id })
  const { prompt } = useAppDialogs()
  const { confirmRemoval } = useRemovalConfirmation()

  async function rename() {
    const answer = await prompt({ title: t('Board title'), defaultValue: title, confirmLabel: t('Save') })
    const name = answer ? answer.trim() : ''
    if (name && name !== title) await attempt(() => renameBoard(id, name), { failed: t('The board was not renamed.') })
  }
  async function remove() {
    if (!(await confirmRemoval(title, t('It goes to the trash, from where it can be brought back.')))) return
    if (await attempt(() => deleteBoard(id), { failed: t('The board was not deleted.') })) onDeleted?.()
  }

  return (
    <>
      <DropdownMenuItem onSelect={() => openSharing('Canvas', board)}>{t('Share')}</DropdownMenuItem>
      {allows(level, 'EDIT') ? (
        <>
          <DropdownMenuItem onSelect={() => void rename()}>{t('Rename')}</DropdownMenuItem>
          <DropdownMenuItem tone="danger" onSelect={() => void remove()}>
            {t('Delete')}
          </DropdownMenuItem>
        </>
      ) : (
        level && <EditRequestAction kind="Canvas" id={id} />
      )}
    </>
  )
}
