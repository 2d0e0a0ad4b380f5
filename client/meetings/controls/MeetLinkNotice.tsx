import { useText } from '#client/meetings/controls/copy.ts'
import { meetingShareAddress } from '#client/meetings/meetingShareAddress.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaMeet } from '#client/ui/icons/RiridaMeet.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { LinkedMeeting } from '#common/meetings/meetingLinkFromRecord.ts'

interface MeetLinkNoticeProps {
  meeting: LinkedMeeting
  onClose: () => void
  onCopy: () => void
  onEnter: () => void
  /** The person is on their way into the meeting. */
  starting?: boolean
}

/** The link of a new meeting, to be sent to others. */
export function MeetLinkNotice({ meeting, onClose, onCopy, onEnter, starting = false }: MeetLinkNoticeProps) {
  const t = useText()
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent>
        <DialogHeader icon={<RiridaLink />}>
          <DialogTitle>{t('Your meeting link is ready')}</DialogTitle>
          <DialogDescription>{t('Send it to everybody who is to join.')}</DialogDescription>
        </DialogHeader>
        <FormField label={t('Meeting link')} className="mt-lg">
          <div className="flex gap-sm">
            <Input readOnly dir="ltr" value={meetingShareAddress(meeting)} onFocus={({ target }) => target.select()} />
            <Button type="button" variant="outline" onClick={onCopy}>
              <RiridaCopy size={16} />
              {t('Copy link')}
            </Button>
          </div>
        </FormField>
        <DialogFooter>
          <Button variant="ghost" disabled={starting} onClick={onClose}>
            {t('Close')}
          </Button>
          <Button busy={starting} onClick={onEnter}>
            <RiridaMeet size={16} />
            {t('Start meeting')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
