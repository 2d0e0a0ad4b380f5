import { useState } from 'react'
import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/remote/copy.ts'
import { offerRemoteSupport, requestRemoteSupport } from '#client/remote/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'

export interface Asked {
  email: string
  name?: string | null
  /** For those who run the platform and are in no workspace: where the person is. */
  operatedWorkspace?: string
}

export const remoteSupportRequestPath = (id: string) => createPageUrl('RemoteDesk', { support_request: id })

/** Asks somebody whether they want help with what is on their screen. */
export function useRemoteSupportRequest() {
  const t = useText()
  const navigate = useNavigate()
  const { confirm } = useAppDialogs()
  const [busy, setBusy] = useState(false)
  const label = t('Request Remote')
  return {
    busy,
    label,
    async request({ email, name, operatedWorkspace: workspace_id }: Asked) {
      if (busy) return
      const isSure = await confirm({
        title: label,
        description: t('Do you want to send the Remote request to {0}?', name || email),
        confirmLabel: t('Send request'),
        cancelLabel: t('Cancel'),
      })
      if (!isSure) return
      setBusy(true)
      await attempt(
        async () => {
          const { session } = await (workspace_id
            ? offerRemoteSupport({ email, workspace_id })
            : requestRemoteSupport({ email }))
          await navigate(remoteSupportRequestPath(session.id))
        },
        { failed: label },
      )
      setBusy(false)
    },
  }
}
