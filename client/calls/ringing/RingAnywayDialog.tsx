import { useState } from 'react'
import { useText } from '#client/calls/copy.ts'
import { callInvite } from '#client/calls/data.ts'
import type { Insisting } from '#client/calls/ringing/openRingAnyway.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

/** For what can not wait. */
export default function RingAnywayDialog({ callId, email, name, onClose }: Insisting & { onClose: () => void }) {
  const t = useText()
  const [reason, setReason] = useState('')
  return (
    <FormDialog
      title={t('Ring {0} anyway', name)}
      description={t('They wanted quiet. Do this only for what can not wait.')}
      saveLabel={t('Ring')}
      canSave={!!reason.trim()}
      save={() => callInvite({ callId, email, urgentReason: reason.trim() })}
      onClose={onClose}
    >
      <FormField label={t('Why it can not wait')}>
        <Textarea
          dir="auto"
          rows={2}
          maxLength={240}
          value={reason}
          onChange={({ target }) => setReason(target.value)}
        />
      </FormField>
    </FormDialog>
  )
}
