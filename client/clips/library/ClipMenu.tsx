import { useText } from '#client/clips/copy.ts'
import type { ClipActions } from '#client/clips/library/useClipActions.tsx'
import type { Clip } from '#client/clips/library/useLibrary.ts'
import { openClipSharing } from '#client/clips/shared/openClipSharing.ts'
import { openTrimClip } from '#client/clips/shared/openTrimClip.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { ClipShareMode } from '#common/clips/sharing/records.ts'

interface ClipMenuProps {
  clip: Clip
  actions: ClipActions
  mayChange: boolean
  /** Leaves a page that showed the clip alone. */
  onDeleted?: () => void
}

export function ClipMenu({ clip, actions, mayChange, onDeleted }: ClipMenuProps) {
  const t = useText()
  const share = (mode: ClipShareMode) => () =>
    openClipSharing({ what: 'clip', id: clip.id, name: clip.name, workspaceId: clip.workspace_id, mode })
  const remove = async () => (await actions.remove(clip)) && onDeleted?.()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Actions for {0}', clip.name)}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem onSelect={share('chat')}>{t('Share to chat')}</DropdownMenuItem>
        <DropdownMenuItem onSelect={share('task')}>{t('Share to task')}</DropdownMenuItem>
        <DropdownMenuItem onSelect={share('activity')}>{t('Share to activity')}</DropdownMenuItem>
        <DropdownMenuItem onSelect={() => actions.createTask(clip)}>{t('Create task')}</DropdownMenuItem>
        <DropdownMenuSeparator />
        <DropdownMenuItem onSelect={() => void actions.copyLink('clip', clip)}>{t('Copy link')}</DropdownMenuItem>
        {'share' in navigator && (
          <DropdownMenuItem onSelect={() => void actions.shareOutside(clip)}>{t('Share externally')}</DropdownMenuItem>
        )}
        {!!clip.link_count && (
          <DropdownMenuItem onSelect={() => void actions.endLinks('clip', clip)}>
            {t('End public links')}
          </DropdownMenuItem>
        )}
        {clip.file_url && <DropdownMenuItem onSelect={() => openTrimClip({ clip })}>{t('Trim clip')}</DropdownMenuItem>}
        <DropdownMenuItem onSelect={() => void actions.download(clip)}>{t('Download')}</DropdownMenuItem>
        {mayChange && (
          <>
            <DropdownMenuSeparator />
            <DropdownMenuItem onSelect={() => void actions.rename(clip)}>{t('Rename')}</DropdownMenuItem>
            <DropdownMenuItem onSelect={() => void actions.move(clip)}>{t('Move to folder')}</DropdownMenuItem>
            <DropdownMenuItem tone="danger" onSelect={() => void remove()}>
              {t('Delete')}
            </DropdownMenuItem>
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
