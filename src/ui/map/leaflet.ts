/** What maps use of their library, with its styles: a chunk of its own, loaded with the first map. */
import 'leaflet/dist/leaflet.css'

export { circle, control, divIcon, map, marker, tileLayer } from 'leaflet'
export { MarkerClusterGroup } from 'leaflet.markercluster'
