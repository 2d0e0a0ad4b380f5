/*
 * Turns a pair of coordinates into a MapView with one labelled pin at its centre.
 */
import { useText } from '#client/ui/map/copy.ts'
import { MapView } from '#client/ui/map/MapView.tsx'
import type { Coordinates } from '#common/maps/locationText.ts'

interface LocationMapProps extends Coordinates {
  /** People can move it. */
  interactive?: boolean
}

/** Shows one place. */
export default function LocationMap({ lat, lng, interactive }: LocationMapProps) {
  const t = useText()
  const label = t('Selected location')
  // The pin can't be chosen, because no describe is passed to MapView; its label serves as
  // alternative text.
  const pins = [{ id: 'place', label, lat, lng }]
  return (
    <MapView label={t('Location preview')} pins={pins} center={{ lat, lng }} zoom={16} isInteractive={interactive} />
  )
}
