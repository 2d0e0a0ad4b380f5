import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { isOffered } from '#client/crm/foundation/shared/crmSections.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { DialogClose } from '#client/ui/kit/Dialog.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { type CrmSectionKey, titleOfCrmSection } from '#common/crm/foundation/sections.ts'

interface SectionLinkProps {
  section: CrmSectionKey
  /** Whose page that is, in the section of customers. */
  customer?: string
  /** Which campaign there, and which tab of it. */
  campaign?: string
  tab?: string
  /** If not the name of the section. */
  children?: ReactNode
}

/** Leads from a dialog that keeps a draft to another section, for those who have it. The dialog closes, and what was typed stays. */
export function SectionLink({ section, children, ...place }: SectionLinkProps) {
  const { language } = useLanguage()
  const { access } = useCrmGate()
  const name = children ?? pickLanguageText(language, ...titleOfCrmSection(section))
  if (!isOffered(section, access?.capabilities)) return name
  return (
    <DialogClose>
      <Button asChild variant="link">
        <Link to={createPageUrl('CRM', { section, ...place })}>{name}</Link>
      </Button>
    </DialogClose>
  )
}
