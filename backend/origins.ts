import type { FastifyInstance } from 'fastify'

/** Pages of this machine, on any port. */
const local = /^https?:\/\/(localhost|127\.0\.0\.1)(:\d+)?$/

/**
 * Allows requests from pages of other origins: those in `APP_ORIGINS`, or any on this machine if that isn't set.
 * Refusals get the headers too, otherwise the page sees no status at all.
 */
export function allowOrigins(app: FastifyInstance, origins: string[]) {
  app.addHook('onRequest', (request, reply, done) => {
    void reply.headers({
      'X-Content-Type-Options': 'nosniff',
      'Cache-Control': 'no-store',
      Vary: 'Origin',
    })
    const { origin } = request.headers
    if (origin && (origins.length ? origins.includes(origin) : local.test(origin))) {
      void reply
        .header('Access-Control-Allow-Origin', origin)
        .header('Access-Control-Expose-Headers', 'headertoken, logintoken, ETag')
    }
    if (request.method !== 'OPTIONS' || !request.headers['access-control-request-method']) return done()
    void reply
      .header('Access-Control-Allow-Methods', 'GET, HEAD, POST, PUT, PATCH, DELETE, OPTIONS')
      .header(
        'Access-Control-Allow-Headers',
        'headertoken, logintoken, Authorization, X-API-Version, Content-Type, Accept, If-Match, Idempotency-Key',
      )
      .header('Access-Control-Max-Age', '600')
      .status(204)
      .send()
  })
}
