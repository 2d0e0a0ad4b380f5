/** An address, or the path of one, as something can be joined to it or compared with it. */
export const withoutLastSlashes = (address: string) => address.replace(/(?<!\/)\/+$/, '')
