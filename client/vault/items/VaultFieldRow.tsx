/*
 * Shows one label and value of a vault item, with buttons to reveal, open and copy it.
 * VaultFieldRow does the drawing and knows nothing of field types: its props say whether a value
 * is secret, long, a website or better shown as a picture. VaultCustomFieldRow works these props
 * out from the type of an added field and passes them on. Whether a secret is revealed is state of
 * the single row, so showing one leaves the others hidden. The rows are made of dt and dd and
 * belong inside a dl.
 */
import { type ReactNode, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { SignatureImage } from '#client/ui/fields/SignatureImage.tsx'
import { RiridaExternal } from '#client/ui/icons/RiridaExternal.ts'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { RiridaEyeOff } from '#client/ui/icons/RiridaEyeOff.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useText } from '#client/vault/items/copy.ts'
import { useText as useFieldText } from '#client/vault/items/fields/copy.ts'
import {
  directionOfValue,
  isLeftToRightKind,
  isLongKind,
  signatureOf,
  vaultCustomFieldText,
  vaultKindLabel,
} from '#client/vault/items/fields/vaultFieldKinds.ts'
import { VaultFieldTypeIcon } from '#client/vault/items/fields/VaultFieldTypeIcon.tsx'
import { VaultFileAttachments } from '#client/vault/items/fields/VaultFileAttachments.tsx'
import type { VaultCustomField } from '#client/vault/items/itemForm.ts'
import { VaultCopyButton } from '#client/vault/items/VaultCopyButton.tsx'
import { websiteAddress } from '#client/vault/items/vaultFields.ts'

interface ValueRowProps {
  label: string
  value: string
  icon?: ReactNode
  /**
   * Hides the value behind dots until it is revealed, and tells the copy button that it handles a
   * secret.
   */
  isSecret?: boolean
  isLong?: boolean
  isLeftToRight?: boolean
  /** It leads there. */
  isWebsite?: boolean
  /** Nobody guesses it. */
  isStrong?: boolean
  /** In place of the text. */
  picture?: ReactNode
}

/** One thing that an item says: to read, to reveal, and to copy. */
export function VaultFieldRow(props: ValueRowProps) {
  const { label, value, icon, isSecret, isLong, isLeftToRight, isWebsite, isStrong, picture } = props
  const t = useText()
  const { language } = useLanguage()
  // Starts hidden whenever the row is mounted. Nothing here hides the value again after some time.
  const [isShown, setIsShown] = useState(false)
  // An empty secret is not masked: dots would suggest that something is there, where the row
  // should say "Empty".
  const isMasked = !!isSecret && !isShown && !!value
  // Without a usable address the value is shown as plain text, and the button that opens it is
  // left out.
  const address = isWebsite && value ? websiteAddress(value) : undefined
  // The direction is worked out from the value only when nothing fixes it. Dots have no direction
  // of their own, so they are set to left to right.
  const dir = isMasked || isLeftToRight ? 'ltr' : directionOfValue(value, language)

  // The order of these cases matters. A picture wins over everything, even an empty value. The
  // dots come before the link, since a masked value must not show up as the text of a link.
  function content() {
    if (picture) return picture
    if (!value) return <span className="text-muted">{t('Empty')}</span>
    if (isMasked) return <bdi aria-label={t('Hidden')}>••••••••••</bdi>
    if (address)
      return (
        <a href={address.href} target="_blank" rel="noopener noreferrer" title={t('Open website')}>
          <bdi dir="ltr">{value}</bdi>
        </a>
      )
    // `|| undefined` leaves the attribute out. With a plain false, React would write
    // data-secret="false", and a selector for [data-secret] would still match. The same goes for
    // data-long below.
    return (
      <bdi dir={dir} data-secret={isSecret || undefined}>
        {value}
      </bdi>
    )
  }
  // A masked value takes up one short line, so a long one gets its layout only when revealed. The
  // buttons need a text to work on and are missing for empty values and pictures. Copying takes
  // `value` itself, so a secret can be copied without being shown.
  return (
    <div className="vault-field" data-long={(isLong && !isMasked) || undefined}>
      <dt>
        {icon}
        {label}
      </dt>
      <dd>
        {content()}
        {isStrong && (
          <span className="vault-strength">
            <i />
            <i />
            <i />
            <i />
            {t('Strong')}
          </span>
        )}
      </dd>
      {value && !picture && (
        <dd className="vault-tools">
          {isSecret && (
            <RiridaIconButton
              label={isShown ? t('Hide: {0}', label) : t('Show: {0}', label)}
              aria-pressed={isShown}
              onClick={() => setIsShown(!isShown)}
            >
              {isShown ? <RiridaEyeOff size={14} /> : <RiridaEye size={14} />}
            </RiridaIconButton>
          )}
          {address && (
            <RiridaIconButton
              label={t('Open website')}
              onClick={() => window.open(address.href, '_blank', 'noopener,noreferrer')}
            >
              <RiridaExternal size={14} />
            </RiridaIconButton>
          )}
          <VaultCopyButton value={value} label={t('Copy: {0}', label)} done={t('Copied')} isSecret={isSecret} />
        </dd>
      )}
    </div>
  )
}

/** The same for a field that somebody has added. */
export function VaultCustomFieldRow({ field }: { field: VaultCustomField }) {
  const nameOf = useFieldText()
  const { language } = useLanguage()
  const { type, value } = field
  // Returns nothing for most types, and the row then falls back to the text. An empty list of
  // files gives no picture either, so the row does not end up with an empty list of attachments.
  function picture() {
    if (type === 'files' && Array.isArray(value) && value.length) return <VaultFileAttachments value={value} />
    // False for any other type. A signature without an image also falls through to the text.
    const signature = type === 'signature' && signatureOf(value)
    if (signature && signature.imageDataUrl) return <SignatureImage value={signature} />
  }
  // A field without a label is called by its kind, as in the editor. Only the type "secret" is
  // masked, and that type has no picture, so the picture's precedence in the row does not reveal
  // one.
  return (
    <VaultFieldRow
      label={field.label || vaultKindLabel(type, nameOf)}
      icon={<VaultFieldTypeIcon type={type} size={12} />}
      value={vaultCustomFieldText(field, language)}
      isSecret={type === 'secret'}
      isLong={isLongKind(type)}
      isLeftToRight={isLeftToRightKind(type)}
      isWebsite={type === 'url' || type === 'website'}
      picture={picture()}
    />
  )
}
