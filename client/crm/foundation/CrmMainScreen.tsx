import { type ReactNode, useMemo } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { CrmNavigation } from '#client/crm/foundation/CrmNavigation.tsx'
import { crmScreens } from '#client/crm/foundation/crmSections.ts'
import { type CrmPage, CrmPageContext, type CrmPlace } from '#client/crm/foundation/shared/crmPage.ts'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { isCrmSection } from '#common/crm/foundation/sections.ts'

/** The sections, and the one that the address names. */
export function CrmMainScreen() {
  const navigate = useNavigate()
  const [query] = useSearchParams()
  const isPhone = usePhoneLayout()
  const asked = query.get('section')
  const section = isCrmSection(asked) && crmScreens.has(asked) ? asked : 'my-work'
  const record = query.get('record') ?? undefined
  const customer = query.get('customer') ?? undefined
  const open = useMemo(
    () => (place: CrmPlace, options?: { replace?: boolean }) =>
      void navigate(createPageUrl('CRM', { ...place }), options),
    [navigate],
  )

  const navigation = <CrmNavigation active={section} open={key => open({ section: key })} />
  const page: CrmPage = { section, record, customer, open, sections: isPhone && navigation }
  const screen = crmScreens.get(section)
  const one = record ?? customer
  let content: ReactNode = null
  if (screen?.One && one) content = <screen.One key={one} id={one} />
  else if (screen) content = <screen.Screen />
  return (
    <CrmPageContext value={page}>
      {!isPhone && navigation}
      <LateContent key={section} name={section} waiting={<WaitingRows className="h-row px-xl" />}>
        {content}
      </LateContent>
    </CrmPageContext>
  )
}
