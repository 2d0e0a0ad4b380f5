import { useMemo, useState } from 'react'
import { useText } from '#client/clips/copy.ts'
import { ClipFolderDialog } from '#client/clips/library/ClipFolderDialog.tsx'
import type { ClipActions } from '#client/clips/library/useClipActions.tsx'
import type { Folder, Library } from '#client/clips/library/useLibrary.ts'
import { openClipSharing } from '#client/clips/shared/openClipSharing.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaFolderPlus } from '#client/ui/icons/RiridaFolderPlus.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { countClips, flattenFolderTree, folderPath } from '#common/clips/folders.ts'
import type { ClipShareMode } from '#common/clips/sharing/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

interface ClipFoldersProps {
  library: Library
  actions: ClipActions
  openId: string
  onOpen: (id: string) => void
  creationWorkspace: string
}

/** The folders at the top, or those in the open one with the way back up. */
export function ClipFolders({ library, actions, openId, onOpen, creationWorkspace }: ClipFoldersProps) {
  const t = useText()
  const { language } = useLanguage()
  const { clips, folders, workspaces, nameOfWorkspace } = library
  const [edited, setEdited] = useState<Folder | 'new'>()
  const path = folderPath(folders, openId)
  const tree = useMemo(() => flattenFolderTree(folders, language), [folders, language])
  const counts = useMemo(() => countClips(clips, tree), [clips, tree])
  const shown = openId
    ? tree.filter(({ folder }) => folder.parent_folder_id === openId)
    : tree.filter(({ depth }) => depth === 0)

  return (
    <nav className="clip-folders" aria-label={t('Folders')}>
      {path.map(folder => (
        <span key={folder.id} className="clip-folder" data-open={folder.id === openId || undefined}>
          <button
            type="button"
            aria-expanded
            onClick={() => onOpen(folder.id === openId ? (folder.parent_folder_id ?? '') : folder.id)}
          >
            <RiridaFolder size={16} aria-hidden />
            <bdi className="truncate">{folder.name}</bdi>
          </button>
          {folder.id === openId && (
            <FolderMenu
              folder={folder}
              actions={actions}
              isEmpty={!counts.get(folder.id)}
              onEdit={() => setEdited(folder)}
              onDeleted={() => onOpen(folder.parent_folder_id ?? '')}
            />
          )}
        </span>
      ))}
      {path.length > 0 && shown.length > 0 && <span className="clip-folders-joint" aria-hidden />}
      {shown.map(({ folder }) => (
        <span key={folder.id} className="clip-folder">
          <button
            type="button"
            title={workspaces.length > 1 ? nameOfWorkspace(folder.workspace_id) : undefined}
            onClick={() => onOpen(folder.id)}
          >
            <RiridaFolder size={16} aria-hidden />
            <bdi className="truncate">{folder.name}</bdi>
            {!!folder.link_count && <RiridaLink size={13} aria-label={t('Has a public link')} />}
            <small>{formatNumber(counts.get(folder.id) ?? 0, language)}</small>
          </button>
        </span>
      ))}
      {creationWorkspace && (
        <RiridaIconButton label={t('New folder')} onClick={() => setEdited('new')}>
          <RiridaFolderPlus size={16} />
        </RiridaIconButton>
      )}
      {edited && (
        <ClipFolderDialog
          folder={edited === 'new' ? undefined : edited}
          parentId={edited === 'new' ? openId : undefined}
          workspaceId={path.at(-1)?.workspace_id ?? creationWorkspace}
          library={library}
          onClose={() => setEdited(undefined)}
        />
      )}
    </nav>
  )
}

interface FolderMenuProps {
  folder: Folder
  actions: ClipActions
  isEmpty: boolean
  onEdit: () => void
  onDeleted: () => void
}

function FolderMenu({ folder, actions, isEmpty, onEdit, onDeleted }: FolderMenuProps) {
  const t = useText()
  const { id, name, workspace_id: workspaceId } = folder
  const share = (mode: ClipShareMode) => () => openClipSharing({ what: 'folder', id, name, workspaceId, mode })
  const remove = async () => (await actions.removeFolder(folder)) && onDeleted()
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('Actions for {0}', name)}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuItem onSelect={onEdit}>{t('Edit folder')}</DropdownMenuItem>
        <DropdownMenuSeparator />
        <DropdownMenuItem disabled={isEmpty} onSelect={() => void actions.copyLink('folder', folder)}>
          {t('Copy link')}
        </DropdownMenuItem>
        {!!folder.link_count && (
          <DropdownMenuItem onSelect={() => void actions.endLinks('folder', folder)}>
            {t('End public links')}
          </DropdownMenuItem>
        )}
        <DropdownMenuItem disabled={isEmpty} onSelect={share('chat')}>
          {t('Share to chat')}
        </DropdownMenuItem>
        <DropdownMenuItem disabled={isEmpty} onSelect={share('task')}>
          {t('Share to task')}
        </DropdownMenuItem>
        <DropdownMenuItem disabled={isEmpty} onSelect={share('activity')}>
          {t('Share to activity')}
        </DropdownMenuItem>
        <DropdownMenuSeparator />
        <DropdownMenuItem tone="danger" onSelect={() => void remove()}>
          {t('Delete')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
