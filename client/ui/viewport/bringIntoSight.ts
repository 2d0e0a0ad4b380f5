/** As the `ref` of what people should see as soon as it is there. */
export const bringIntoSight = (place: HTMLElement | null) => place?.scrollIntoView({ block: 'nearest' })
