import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import type { CrmAccess } from '#common/crm/foundation/functions.ts'
import { isSectionOpen } from '#common/crm/foundation/isSectionOpen.ts'
import type { CrmSectionKey } from '#common/crm/foundation/sections.ts'

/** Every Something.crm.ts, wherever it lies. */
const files = import.meta.glob<CrmSection>('../../**/*.crm.ts', { import: 'default', eager: true })

export const crmScreens = new Map(
  Object.values(files).map(({ load, loadOne, loadCount, ...section }) => [
    section.key,
    {
      ...section,
      Screen: lazyPage(load, section.key),
      One: loadOne && lazyPage(loadOne, `${section.key}One`),
      Count: loadCount && lazyPage(loadCount, `${section.key}Count`),
    },
  ]),
)

/** Its code is there by the time somebody opens it. One that can not load says so then. */
export const preloadCrmSection = (key: CrmSectionKey) =>
  void crmScreens
    .get(key)
    ?.Screen.preload()
    .catch(() => {})

/** Whether a section is in the navigation. An address opens it in any case: its screen asks the server itself. */
export const isOffered = (key: CrmSectionKey, capabilities?: CrmAccess['capabilities']) =>
  crmScreens.has(key) && isSectionOpen(key, capabilities)
