import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { isOffered } from '#client/crm/foundation/shared/crmSections.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { DialogClose } from '#client/ui/kit/Dialog.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { type CrmSectionKey, titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** Leads from a dialog that keeps a draft to another section, for those who have it. The dialog closes, and what was typed stays. */
export function SectionLink({ section }: { section: CrmSectionKey }) {
  const { language } = useLanguage()
  const { access } = useCrmGate()
  const name = pickLanguageText(language, ...titleOfCrmSection(section))
  if (!isOffered(section, access?.capabilities)) return name
  return (
    <DialogClose>
      <Button asChild variant="link">
        <Link to={createPageUrl('CRM', { section })}>{name}</Link>
      </Button>
    </DialogClose>
  )
}
