import { vi } from 'vitest'

// Many files run in one process, and features offer things to each other through modules. Without this, a file would find there what those
// before it have offered, though its own server lacks these features, and whether it passes would hang on their order.
vi.resetModules()
