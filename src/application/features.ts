/** What each feature gives the app: its routes, its controllers, what pushes do to it. */
import.meta.glob('../page/*/feature.ts', { eager: true })
