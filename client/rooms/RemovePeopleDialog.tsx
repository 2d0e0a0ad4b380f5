import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/rooms/copy.ts'
import { removeFromRoom } from '#client/rooms/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { findProfiles } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Takes people out of a room, such as those who were let in by mistake. */
export default function RemovePeopleDialog({ room, onClose }: { room: RecordOf<'Room'>; onClose: () => void }) {
  const t = useText()
  const { user } = useAuth()
  const { everybody } = useMemberDirectory()
  const { record: channel, isLoading } = useRecord('ChatChannel', room.channel_id)
  const [chosen, setChosen] = useState<readonly string[]>([])
  const mayGo = (email: string) => email !== user?.email && (room.has_lost_maker || email !== room.created_by)
  async function save() {
    await removeFromRoom({ roomId: room.id, emails: [...chosen] })
  }
  return (
    <FormDialog
      title={t('Remove people')}
      description={t('They no longer read what is written in {0}, and leave its call.', room.name)}
      saveLabel={t('Remove')}
      canSave={chosen.length > 0}
      save={save}
      onClose={onClose}
    >
      <FormField label={t('Who leaves')}>
        <PeopleMultiPicker
          fitTrigger
          showSelectedNames
          loading={isLoading}
          members={findProfiles(everybody, (channel?.member_emails ?? []).filter(mayGo))}
          selectedEmails={chosen}
          onClear={emails => setChosen(chosen.filter(email => !emails.includes(email)))}
          onToggle={(email, isChosen) =>
            setChosen(isChosen ? [...chosen, email] : chosen.filter(other => other !== email))
          }
        />
      </FormField>
    </FormDialog>
  )
}
