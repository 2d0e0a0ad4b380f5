// Installs and builds what is missing or out of date.
import './install.js'
import { build } from './build.js'

await build()
