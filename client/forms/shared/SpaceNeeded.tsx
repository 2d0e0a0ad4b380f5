import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/forms/shared/copy.ts'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** For whoever can save a form as soon as they have made a space. */
export function SpaceNeeded() {
  const t = useText()
  const makeSpace = () => showSpaceDialog({ asks: 'new space', workspaceId: getActiveWorkspaceId() })
  return (
    <Notice
      action={
        <Button type="button" variant="link" onClick={makeSpace}>
          {t('Create Space')}
        </Button>
      }
    >
      {t('Forms lie in a space, and there is none yet.')}
    </Notice>
  )
}
