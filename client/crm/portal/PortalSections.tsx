/*
 * Collects the section definitions at build time and draws them as a list, with one opened item
 * beside it. What is open lives in the address, as section and id, so reloading, going back and
 * sharing a link all keep it. A section never changes the address itself but calls the choose
 * function it was given. Those still loading mark the portal as waiting, which holds back the
 * empty message.
 */
import { useSearchParams } from 'react-router'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/crm/portal/copy.ts'
import type { PortalSection, PortalSectionProps } from '#client/crm/portal/shared/PortalSection.ts'
import { useIsPortalWaiting, usePortalWaiting } from '#client/crm/portal/shared/usePortalWaiting.ts'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import type { PortalPlace } from '#common/crm/portal/functions.ts'

/** Every Something.portal.ts, wherever it lies. */
const files = import.meta.glob<PortalSection>('../../**/*.portal.ts', { import: 'default', eager: true })
/**
 * Built once for the module, because a lazy component made during a render would be a new type
 * each time and lose its state. The definitions are loaded eagerly, but their components only
 * through load and loadOne. One stays undefined for a section that cannot open a single item.
 */
const sections = Object.values(files)
  .toSorted((one, other) => one.order - other.order)
  .map(({ key, load, loadOne }) => ({
    key,
    Section: lazyPage<PortalSectionProps>(load, key),
    One: loadOne && lazyPage<PortalSectionProps & { chosen: string }>(loadOne, `${key} of one`),
  }))

/**
 * Stands in as the waiting content of a section. It draws nothing, but while it is mounted it
 * reports that something is still to come.
 */
function OnItsWay() {
  usePortalWaiting(true)
  return null
}

/** All that is shared with a customer, and what they have opened of it beside that. */
export function PortalSections({ place, isAlone }: { place: PortalPlace; isAlone: boolean }) {
  const t = useText()
  const isWaiting = useIsPortalWaiting()
  const [address, setAddress] = useSearchParams()
  const chosen = address.get('id') ?? undefined
  // Needs an id, a section of that key and a One to draw it with. An unknown key or a missing id
  // in the address therefore leaves just the list.
  const open = sections.find(({ key, One }) => One && chosen && key === address.get('section'))
  // Makes the choose function of one section. It works on a copy, so other parameters survive, and
  // removes the old pair first, so that calling it without an id closes what is open. From
  // ?tab=a&section=quotation&id=7, choosing 9 in 'ticket' gives ?tab=a&section=ticket&id=9, and
  // choosing nothing gives ?tab=a.
  const chooseIn = (section: string) => (id?: string) => {
    const next = new URLSearchParams(address)
    next.delete('section')
    next.delete('id')
    if (id) {
      next.set('section', section)
      next.set('id', id)
    }
    setAddress(next)
  }
  return (
    <div className="portal-page" data-open={!!open || undefined}>
      <div className="portal-list">
        {sections.map(({ key, Section }) => (
          <LateContent key={key} name={key} waiting={<OnItsWay />} place={() => null}>
            <Section place={place} chosen={open?.key === key ? chosen : undefined} choose={chooseIn(key)} />
          </LateContent>
        ))}
        {isAlone && !isWaiting && (
          <p className="portal-empty">{t('Nothing is shared with you at the moment. You will find it here.')}</p>
        )}
      </div>
      {open?.One && (
        <LateContent key={`${open.key} ${chosen}`} name={open.key} place={() => null}>
          <open.One place={place} chosen={chosen!} choose={chooseIn(open.key)} />
        </LateContent>
      )}
    </div>
  )
}
