import { deviceStorage } from '#client/core/session/deviceStorage.ts'

const KEY = 'ririda:usual-currency'

/** The currency in which somebody has last entered an amount here: the next one begins with it. */
export const readUsualCurrency = () => deviceStorage.get(KEY) ?? undefined

export const keepUsualCurrency = (currency: string) => deviceStorage.set(KEY, currency)
