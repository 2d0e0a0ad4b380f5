/*
 * Renders a field for a place, with a map preview, a larger map in a dialog and links to other map
 * apps. The text belongs to the parent: typing goes out through onChange and comes back as value,
 * which useMapLocation turns into a place. The status of that place picks the hint, and its
 * coordinates, once known, bring up both maps. Links are offered even without coordinates if
 * mapAppLinks finds some for the value itself.
 */
import './LocationField.css'
import { type ChangeEvent, type ComponentProps, type ReactNode, Suspense, useId } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { RiridaLocation } from '#client/ui/icons/RiridaLocation.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogHeader, DialogTitle, DialogTrigger } from '#client/ui/kit/Dialog.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useText } from '#client/ui/map/copy.ts'
import { useMapLocation } from '#client/ui/map/useMapLocation.ts'
import { locationText } from '#common/maps/locationText.ts'
import { mapAppLinks, type MapAppLink } from '#common/maps/mapLocation.ts'

/**
 * Loaded only when a pin is first rendered, so a field without one doesn't fetch the map library.
 * Whatever renders it needs a Suspense boundary above it, as both uses below have.
 */
const LocationMap = lazyPage(() => import('#client/ui/map/LocationMap.tsx'), 'LocationMap')

interface LocationFieldProps {
  /** A text, or a record that says a place. */
  value: unknown
  /**
   * Gets the input's own event. The field keeps no copy of the text, so a parent that ignores the
   * event leaves the input unchanged.
   */
  onChange: (event: ChangeEvent<HTMLInputElement>) => void
  /** What else the input tells. */
  inputEvents?: Pick<ComponentProps<'input'>, 'onBlur' | 'onKeyDown'>
  /**
   * Puts plain text in the place of the input, and hides the hint unless the place is resolved.
   * Maps, links and the retry button stay.
   */
  readOnly?: boolean
  /**
   * The accessible name of the input. It isn't drawn, and read-only mode doesn't use it.
   */
  label?: string
  icon?: ReactNode
  /**
   * In read-only mode this is shown as ordinary text when the value has none.
   */
  placeholder?: string
}

/**
 * Takes the link of a map, coordinates or an address. It shows where that is and opens it in other apps, and leaves what was
 * typed as it is.
 */
export function LocationField({
  value,
  onChange,
  inputEvents,
  readOnly,
  label,
  icon,
  placeholder,
}: LocationFieldProps) {
  const t = useText()
  // Ties the input to its hint for screen readers. The hint is left out only in read-only mode,
  // where there is no input, so the reference has a target whenever it is used.
  const hintId = useId()
  const { place, isReading, retry } = useMapLocation(value)
  const { status, sourceUrl, lat, lng } = place
  // Compares with null because 0 is a real coordinate: a truth test would lose places on the
  // equator or the prime meridian.
  const pin = lat === null || lng === null ? null : { lat, lng }
  // A known pin wins over the text, so once a short link is resolved the apps get its coordinates.
  // An address has no pin and is passed on as it was given.
  const links = mapAppLinks(pin ?? value)
  // The status stays 'unresolved' both while the server is asked and after it found nothing. Only
  // the second case offers a retry, and pressing it hides the button again while the new request
  // runs.
  const isLost = status === 'unresolved' && !isReading
  // Every entry is built on each render and the status selects one, so a new status needs an entry
  // here. The coordinates are marked left to right to keep latitude before longitude in a Persian
  // sentence.
  const hint = {
    empty: t('Google Maps, Apple Maps, Waze, Neshan, Balad or OpenStreetMap'),
    unresolved: isReading
      ? t('Reading map link…')
      : t('Could not read an exact pin. Retry, or paste coordinates from the original map.'),
    address: t(
      'Paste a map pin or coordinates for a preview and all map apps. This address can be opened as a search.',
    ),
    invalid: t('Use a supported map link or valid latitude, longitude.'),
    unsupported: t('Use a supported map link or valid latitude, longitude.'),
    resolved: <bdi dir="ltr">{`${lat}, ${lng}`}</bdi>,
  }[status]

  // The preview is keyed by its coordinates and is built anew when the place moves. The map in the
  // dialog has no key and gets the new coordinates as props.
  return (
    <div className="location-field">
      <span className="location-field-text" data-read={readOnly || undefined}>
        {icon ?? <RiridaLocation size={16} aria-hidden />}
        {readOnly ? (
          <bdi>{locationText(value) || placeholder}</bdi>
        ) : (
          <Input
            aria-label={label ?? t('Location')}
            aria-describedby={hintId}
            placeholder={placeholder ?? t('Map link, coordinates or address')}
            value={locationText(value)}
            onChange={onChange}
            {...inputEvents}
          />
        )}
      </span>
      {pin && (
        <Suspense fallback={<p className="location-field-hint">{t('Loading map…')}</p>}>
          <LocationMap key={`${lat},${lng}`} {...pin} />
        </Suspense>
      )}
      <div className="location-field-actions">
        {pin && (
          <Dialog>
            <DialogTrigger>
              <Button type="button" variant="secondary" size="sm">
                {t('Open in Ririda')}
              </Button>
            </DialogTrigger>
            <DialogContent className="location-dialog" aria-describedby={undefined}>
              <DialogHeader>
                <DialogTitle>{t('Location in Ririda')}</DialogTitle>
              </DialogHeader>
              <p className="location-field-hint">{hint}</p>
              <Suspense fallback={<p className="location-field-hint">{t('Loading map…')}</p>}>
                <LocationMap {...pin} interactive />
              </Suspense>
              <div className="location-field-actions">
                {links.map(link => (
                  <Button key={link.id} asChild variant="secondary" size="sm">
                    <AppLink {...link} />
                  </Button>
                ))}
              </div>
            </DialogContent>
          </Dialog>
        )}
        {links.length > 0 && (
          <DropdownMenu>
            <DropdownMenuTrigger>
              <Button type="button" variant="ghost" size="sm">
                {t('Open with')}
              </Button>
            </DropdownMenuTrigger>
            <DropdownMenuContent>
              {links.map(link => (
                <DropdownMenuItem key={link.id} asChild>
                  <AppLink {...link} />
                </DropdownMenuItem>
              ))}
            </DropdownMenuContent>
          </DropdownMenu>
        )}
        {sourceUrl && (
          <Button asChild variant="ghost" size="sm">
            <a href={sourceUrl} target="_blank" rel="noopener noreferrer">
              {t('Original link')}
            </a>
          </Button>
        )}
        {isLost && (
          <Button type="button" variant="ghost" size="sm" onClick={retry}>
            {t('Retry')}
          </Button>
        )}
      </div>
      {/* How to say it better is of no use to whoever only reads it. */}
      {(!readOnly || status === 'resolved') && (
        <output id={hintId} className="location-field-hint">
          {hint}
        </output>
      )}
    </div>
  )
}

/**
 * Takes id and label out so that they don't land on the anchor as attributes. The remaining props
 * must be spread onto it, because the button and the menu item use asChild and hand their classes
 * and handlers to this element.
 */
function AppLink({ id, label, href, ...props }: MapAppLink & ComponentProps<'a'>) {
  const t = useText()
  return (
    <a href={href} target="_blank" rel="noopener noreferrer" {...props}>
      {id === 'neshan' ? t('Neshan') : id === 'balad' ? t('Balad') : label}
    </a>
  )
}
