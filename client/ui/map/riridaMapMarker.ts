import { icon } from 'leaflet'

/** The pin, whose tip stands on the place. */
export const riridaMapMarker = icon({
  iconUrl: '/branding/ririda-map-marker.svg?v=1',
  iconSize: [32, 32],
  iconAnchor: [16, 29.33],
  popupAnchor: [0, -27],
})
