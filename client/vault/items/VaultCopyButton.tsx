/*
 * Offers buttons that copy something from a vault item and show a tick for a moment once that has
 * worked. QuickCopyButton picks the one value of an item worth copying first, finds the words for
 * it and leaves the rest to VaultCopyButton. That one hands value, message and secrecy to
 * copyFromVault, and its answer decides whether the tick appears.
 */
import { useState } from 'react'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useText } from '#client/vault/items/copy.ts'
import { copyFromVault } from '#client/vault/items/copyFromVault.ts'
import { isSecretField, quickCopyOf } from '#client/vault/items/vaultFields.ts'
import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'

/**
 * How long the tick stays before the copy icon returns, in milliseconds.
 */
const TICK_MS = 1200

interface VaultCopyButtonProps {
  value: string
  /** What it does, such as "Copy password". */
  label: string
  /** What it says afterwards. */
  done: string
  /** It leaves the clipboard after a while. */
  isSecret?: boolean
  /** With words: it is what people mostly come for. */
  isMain?: boolean
}

export function VaultCopyButton({ value, label, done, isSecret, isMain }: VaultCopyButtonProps) {
  const [isCopied, setIsCopied] = useState(false)
  async function copy() {
    // A falsy answer means that there is nothing to confirm, so the copy icon stays. The tick has
    // to wait for this answer, or it would promise a copy that did not happen.
    if (!(await copyFromVault(value, done, isSecret))) return
    setIsCopied(true)
    setTimeout(() => setIsCopied(false), TICK_MS)
  }
  // Only the icon changes after copying. The label stays, so the button keeps its name for screen
  // readers.
  const icon = isCopied ? <RiridaCheck size={isMain ? 16 : 14} /> : <RiridaCopy size={isMain ? 16 : 14} />
  return isMain ? (
    <Button type="button" onClick={() => void copy()}>
      {icon}
      {label}
    </Button>
  ) : (
    <RiridaIconButton label={label} onClick={() => void copy()}>
      {icon}
    </RiridaIconButton>
  )
}

/** Copies what people mostly want from an item. */
export function QuickCopyButton({ item, isMain }: { item: VaultItemRow; isMain?: boolean }) {
  // Stands before the early return because React needs the same hooks in the same order at each
  // rendering.
  const t = useText()
  const quick = quickCopyOf(item)
  // An item without such a value gets no button at all, rather than a disabled one.
  if (!quick) return null
  // What the button says comes first, what is said afterwards second. `as const` keeps these as
  // pairs, so taking them apart below gives two strings. A further field that quickCopyOf can
  // return needs its pair here.
  const texts = {
    password: [t('Copy password'), t('Password copied')],
    username: [t('Copy username'), t('Username copied')],
    cardNumber: [t('Copy card number'), t('Card number copied')],
    phoneNumber: [t('Copy phone number'), t('Phone number copied')],
    noteBody: [t('Copy note'), t('Note copied')],
  } as const
  const [label, done] = texts[quick.field]
  return (
    <VaultCopyButton
      value={quick.value}
      label={label}
      done={done}
      isSecret={isSecretField(quick.field)}
      isMain={isMain}
    />
  )
}
