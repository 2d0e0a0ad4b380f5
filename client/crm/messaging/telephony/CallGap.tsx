import '#client/crm/messaging/telephony/telephony.css'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/messaging/telephony/copy.ts'
import { AlertGlyph } from '#client/ui/kit/glyphs.tsx'

/** Says where calls may be missing: until something was heard again, or since when nothing is. */
export function CallGap({ since, isSilent = false }: { since: string; isSilent?: boolean }) {
  const t = useText()
  return (
    <output className="pbx-gap">
      <AlertGlyph />
      <span>
        {isSilent
          ? t('The bridge says nothing any more. Calls may be missing since')
          : t('Connection gap recorded. Call outcomes during the gap are unconfirmed.')}{' '}
        <CrmTime value={since} />
      </span>
    </output>
  )
}
