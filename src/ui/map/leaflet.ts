/** The parts of the map library that the app uses, in a chunk of their own that loads with the first map. */
import 'leaflet/dist/leaflet.css'

export { circle, control, divIcon, map, marker, tileLayer } from 'leaflet'
export { MarkerClusterGroup } from 'leaflet.markercluster'
