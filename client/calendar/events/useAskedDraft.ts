import { useEffect, useEffectEvent } from 'react'
import { useSearchParams } from 'react-router'
import type { EventDraft } from '#client/calendar/events/eventDraft.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { SLOT_MINUTES } from '#common/calendar/nextFreeSlot.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

/** Begins what the address asks for: an event from a template, or one in a slot that was free. */
export function useAskedDraft(timeZone: string, begin: (draft: Partial<EventDraft>) => void) {
  const { language } = useLanguage()
  const [address, setAddress] = useSearchParams()
  const template = address.get('event_template')
  const slot = address.get('planSlot')
  const start = useEffectEvent(async () => {
    if (slot && !Number.isNaN(Date.parse(slot))) {
      const { day, time } = clockIn(timeZone, new Date(slot))
      begin({ day, from: Number(time.slice(0, 2)) * 60 + Number(time.slice(3)), length: SLOT_MINUTES })
    }
    if (template) {
      const { catalogueItems } = await import('#common/templates/catalogue.ts')
      const item = catalogueItems('event', language).find(({ id }) => id === template)
      if (item) begin({ title: item.name, description: item.description })
    }
    // Whoever loads the page again has it already.
    setAddress({}, { replace: true })
  })
  useEffect(() => {
    if (template || slot) void start()
  }, [template, slot])
}
