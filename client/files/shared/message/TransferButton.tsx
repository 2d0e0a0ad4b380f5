import { TransferRing } from '#client/files/shared/message/TransferRing.tsx'
import type { AttachmentTransfer } from '#client/files/shared/message/useAttachmentTransfer.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { RiridaStop } from '#client/ui/icons/RiridaStop.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

const icons = { idle: RiridaDownload, ready: RiridaDownload, loading: RiridaStop, error: RiridaRefresh }

interface TransferButtonProps {
  transfer: AttachmentTransfer
  fileName: string
}

/** Saves a file, and shows how far that is. */
export function TransferButton({ transfer, fileName }: TransferButtonProps) {
  const { state, label, received, total, toggle } = transfer
  const Icon = icons[state]
  return (
    <RiridaIconButton label={`${label} ${fileName}`} data-tooltip={label} data-download-state={state} onClick={toggle}>
      {state === 'loading' && <TransferRing share={total && received / total} />}
      <Icon size={state === 'loading' ? 12 : 16} />
    </RiridaIconButton>
  )
}
