import { useText } from '#client/forms/shared/copy.ts'
import type { FORM_LOCATION_TITLES } from '#common/forms/answers.ts'

export function useLocationTitles(): Record<(typeof FORM_LOCATION_TITLES)[number], string> {
  const t = useText()
  return {
    office: t('Office'),
    client_site: t('Client site'),
    meeting_place: t('Meeting place'),
    warehouse: t('Warehouse'),
    site_visit: t('Site visit'),
    other: t('Other'),
  }
}
