import { type ReactNode, useEffect, useMemo, useState } from 'react'
import { useLocation, useNavigate, useSearchParams } from 'react-router'
import { languageStore } from '#client/core/text/languageStore.ts'
import { ClosedCrm, WithoutConnection } from '#client/crm/foundation/ClosedCrm.tsx'
import { useText } from '#client/crm/foundation/copy.ts'
import { CrmNavigation } from '#client/crm/foundation/CrmNavigation.tsx'
import { type CrmPage, CrmPageContext, type CrmPlace } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPrivate } from '#client/crm/foundation/shared/CrmPrivate.tsx'
import CrmRequestRecovery from '#client/crm/foundation/shared/CrmRequestRecovery.tsx'
import { crmScreens, preloadCrmSection } from '#client/crm/foundation/shared/crmSections.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { preloadWhenIdle } from '#client/ui/viewport/preloadWhenIdle.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { type CrmSectionKey, isCrmSection } from '#common/crm/foundation/sections.ts'

interface CrmMainScreenProps {
  /** Where a place has its address. */
  addressOf: (place: CrmPlace) => string
}

/** The sections of the CRM, and the one that the address names. */
export function CrmMainScreen({ addressOf }: CrmMainScreenProps) {
  const t = useText()
  const navigate = useNavigate()
  const [query] = useSearchParams()
  const isPhone = usePhoneLayout()
  const { access } = useCrmGate()
  const language = access?.conventions?.language ?? 'INHERIT'
  useEffect(() => (language === 'INHERIT' ? undefined : languageStore.lend(language)), [language])

  const digits = access?.conventions?.numberingSystem
  useEffect(() => digits && languageStore.lendDigits(digits), [digits])

  const asked = query.get('section')
  // Whoever completes the setup goes on when they want: no page changes under their hands.
  const { key: visit } = useLocation()
  const [begun, setBegun] = useState<{ visit: string; section: CrmSectionKey }>()
  if (access && begun?.visit !== visit) setBegun({ visit, section: access.isSetUp ? 'my-work' : 'get-started' })
  const section = isCrmSection(asked) && crmScreens.has(asked) ? asked : (begun?.section ?? 'my-work')
  useEffect(() => preloadCrmSection(section), [section]) // while the server is asked whether it may be shown
  const isOpen = !!access
  const One = crmScreens.get(section)?.One // what a click on its list opens
  useEffect(() => (isOpen && One ? preloadWhenIdle(One) : undefined), [isOpen, One])
  useEffect(() => (isOpen ? preloadWhenIdle(WithoutConnection, { isNeededOffline: true }) : undefined), [isOpen])
  const record = query.get('record') ?? undefined
  const customer = query.get('customer') ?? undefined
  const open = useMemo(
    () => (place: CrmPlace, options?: { replace?: boolean }) => void navigate(addressOf(place), options),
    [navigate, addressOf],
  )

  const navigation = <CrmNavigation active={section} open={key => open({ section: key })} />
  const page: CrmPage = { section, record, customer, open, sections: isPhone && navigation }
  const screen = crmScreens.get(section)
  const waiting = <ContentSkeleton page variant={screen?.skeleton} label={t('Checking current access…')} />
  const one = record ?? customer
  let content: ReactNode = null
  if (screen?.One && one) content = <screen.One key={one} id={one} />
  else if (screen) content = <screen.Screen />
  return (
    <CrmPageContext value={page}>
      {!isPhone && navigation}
      <CrmPrivate closed={<ClosedCrm waiting={waiting} />}>
        <CrmRequestRecovery className="px-xl pt-lg" />
        {/* The section before stays in sight until this one is there: React would show what waits for 300 ms at least. */}
        <LateContent name={section} waiting={waiting}>
          {content}
        </LateContent>
      </CrmPrivate>
    </CrmPageContext>
  )
}
