import { useText } from '#client/email/compose/copy.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'

interface RecipientChipProps {
  name?: string
  address: string
  /** Why no mail goes there. */
  problem?: string
  /** Without it the chip only says who it is. */
  onEdit?: () => void
  onRemove: () => void
}

/** Somebody to whom a mail goes. */
export function RecipientChip({ name, address, problem, onEdit, onRemove }: RecipientChipProps) {
  const t = useText()
  const shown = name || address
  const person = (
    <>
      <Face name={shown} size={18} />
      <bdi>{shown}</bdi>
    </>
  )
  return (
    <span className="mail-person" data-wrong={problem ? true : undefined} data-tooltip={problem ?? address}>
      {onEdit ? (
        <button type="button" aria-label={problem ?? t('Edit {0}', shown)} onClick={onEdit}>
          {person}
        </button>
      ) : (
        <span>
          {person}
          {problem && <span className="sr-only">{problem}</span>}
        </span>
      )}
      <RiridaIconButton label={t('Remove {0}', shown)} onClick={onRemove}>
        <RiridaClose size={12} />
      </RiridaIconButton>
    </span>
  )
}
