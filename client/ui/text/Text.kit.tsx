/*
 * Shows the language picker beside number chips in several tones and sizes. The picker sets the
 * language through `useLanguage`, from which the chips also take theirs to write their numbers.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaPlainInbox } from '#client/ui/icons/RiridaPlainInbox.ts'
import { LanguagePicker } from '#client/ui/text/LanguagePicker.tsx'
import { NumberChip } from '#client/ui/text/NumberChip.tsx'

export default function Text() {
  const { language, setLanguage } = useLanguage()
  // The `relative` span gives the floating chip a corner to sit on.
  return (
    <div className="flex flex-wrap items-center gap-lg">
      <LanguagePicker language={language} onChange={setLanguage} />
      <NumberChip value={4} animated />
      <NumberChip value={240} tone="danger" />
      <NumberChip value={0} tone="neutral" size="compact" />
      <span className="relative">
        <RiridaPlainInbox />
        <NumberChip value={12} tone="danger" size="compact" placement="floating" />
      </span>
    </div>
  )
}
