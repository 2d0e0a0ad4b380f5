import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useMayOnlyRead } from '#client/sharing/shared/useMayOnlyRead.ts'
import { useText } from '#client/spaces/copy.ts'
import { changePlace } from '#client/spaces/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface ArchivedListProps {
  list: RecordOf<'List'>
  folder?: RecordOf<'Folder'>
  space?: RecordOf<'Space'>
}

/** Says on the page of a list what it means that it is archived, or that its folder or space is, with the way back. */
export default function ArchivedList({ list, folder, space }: ArchivedListProps) {
  const t = useText()
  const { canManageLists, canManageSpaces } = useWorkspaceAccess()
  const [kind, place] = list.is_archived
    ? (['List', list] as const)
    : folder?.is_archived
      ? (['Folder', folder] as const)
      : (['Space', space!] as const)
  const mayOnlyRead = useMayOnlyRead({ kind, id: place.id })
  const { says, failed } = {
    List: { says: t('This list is archived and takes no new tasks.'), failed: t('The list was not brought back.') },
    Folder: {
      says: t('The folder of this list is archived and takes no new tasks.'),
      failed: t('The folder was not brought back.'),
    },
    Space: {
      says: t('The space of this list is archived and takes no new tasks.'),
      failed: t('The space was not brought back.'),
    },
  }[kind]
  const bringBack = () => attempt(() => changePlace(kind, place, { is_archived: false }), { failed })
  return (
    <Notice
      tone="neutral"
      icon={RiridaArchive}
      action={
        (kind === 'Space' ? canManageSpaces : canManageLists) &&
        !mayOnlyRead && (
          <Button variant="secondary" size="sm" onClick={() => void bringBack()}>
            {t('Bring back')}
          </Button>
        )
      }
    >
      {says}
    </Notice>
  )
}
