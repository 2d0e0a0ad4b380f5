/** What runs here is a service worker, which the types of workers in general know too little of. */
export const worker = self as unknown as ServiceWorkerGlobalScope
