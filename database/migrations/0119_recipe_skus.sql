-- Recipes gave all that a vendor sells one SKU, so that outlets could order one thing of him only.
update franchise_bom_components c set sku = null
from franchise_bom_recipes r where r.id = c.bom_id and c.sku is not null and is_foreign_sku(r.franchisor_id, c);
