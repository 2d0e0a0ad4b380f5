import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/spaces/copy.ts'
import { changePlace } from '#client/spaces/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface ArchivedListProps {
  list: RecordOf<'List'>
  space?: RecordOf<'Space'>
}

/** Says on the page of a list what it means that it is archived, or that its space is, with the way back. */
export default function ArchivedList({ list, space }: ArchivedListProps) {
  const t = useText()
  const { canManageLists, canManageSpaces } = useWorkspaceAccess()
  const isOwn = !!list.is_archived
  const bringBack = () =>
    attempt(() => changePlace(isOwn ? 'List' : 'Space', isOwn ? list : space!, { is_archived: false }), {
      failed: isOwn ? t('The list was not brought back.') : t('The space was not brought back.'),
    })
  return (
    <Notice
      tone="neutral"
      icon={RiridaArchive}
      action={
        (isOwn ? canManageLists : canManageSpaces) && (
          <Button variant="secondary" size="sm" onClick={() => void bringBack()}>
            {t('Bring back')}
          </Button>
        )
      }
    >
      {isOwn
        ? t('This list is archived and takes no new tasks.')
        : t('The space of this list is archived and takes no new tasks.')}
    </Notice>
  )
}
