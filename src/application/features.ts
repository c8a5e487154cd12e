/** Loads all features. Each registers its routes, controllers and push handlers. */
import.meta.glob('../page/*/feature.ts', { eager: true })
