import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/spaces/copy.ts'
import { changePlace } from '#client/spaces/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Says on the page of an archived list what that means, with the way back. */
export function ArchivedList({ list }: { list: RecordOf<'List'> }) {
  const t = useText()
  const { canManageLists } = useWorkspaceAccess()
  const bringBack = () =>
    attempt(() => changePlace('List', list, { is_archived: false }), { failed: t('The list was not brought back.') })
  return (
    <Notice
      tone="neutral"
      icon={RiridaArchive}
      action={
        canManageLists && (
          <Button variant="secondary" size="sm" onClick={() => void bringBack()}>
            {t('Bring back')}
          </Button>
        )
      }
    >
      {t('This list is archived and takes no new tasks.')}
    </Notice>
  )
}
