-- Recipes gave all that a vendor sells one SKU, so that outlets could order one thing of him only.
update franchise_bom_components c set sku = null
from franchise_bom_recipes r where r.id = c.bom_id and c.sku is not null and is_foreign_sku(r.franchisor_id, c);

-- Who changed kilograms into grams kept the price of a kilogram for each. Such a line still costs what the catalog asks for
-- another unit.
with priced as (
  select c.id, i.transfer_price / pack_size(concat_ws(' ', i.pack_size_label, i.name), i.unit, c.unit) as unit_cost
  from franchise_bom_components c join franchise_catalog_items i on i.id = c.catalog_item_id
  where c.source_type = 'hq' and c.unit <> i.unit and c.unit_cost = i.transfer_price and c.unit_cost > 0
), mended as (
  update franchise_bom_components c set unit_cost = round(priced.unit_cost, 4)
  from priced where priced.id = c.id and priced.unit_cost <> c.unit_cost returning c.bom_id, c.id, c.unit_cost
), costs as (
  select c.bom_id, sum(c.qty_required * coalesce(m.unit_cost, c.unit_cost) * (1 + c.wastage_percent / 100)) as total
  from franchise_bom_components c left join mended m on m.id = c.id
  where c.bom_id in (select bom_id from mended) group by c.bom_id
)
update franchise_bom_recipes r set total_component_cost = round(total, 2),
  unit_production_cost = round((total + r.labor_overhead_cost) / r.output_qty, 2)
from costs where r.id = costs.bom_id;
