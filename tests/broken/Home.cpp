/*
 * Serializes one small message for each of three protobuf formats, and gives whatever bytes come
 * in to the parsers of all three. The two table parsers take no bytes but look for files, so the
 * bytes are written under both file names in a folder that joins the search paths for the time of
 * the lookup. The task items get the same bytes directly as a string.
 */
#include "tests/broken/Home.h"

#include "engine/files/Files.h"
#include "game/base_world/downloads/MapResDownloadCfg.h"
#include "game/building/objects/BuildingObjectInfo.h"
#include "game/building/tasks/TaskItem.h"
#include "game/proto/BuildingData.pb.h"
#include "game/proto/MapResDownload.pb.h"
#include "game/proto/TaskHome.pb.h"
#include "tests/broken/Engine.h"

std::vector<engine::Bytes> homeSamples() {
    buildingdataproto::BuildingDataConfig looks;
    // "sofa", "blue" and, further down, "garage" are the very names readHome() asks for, so a
    // whole sample gets past the lookups.
    for (const char* state : {"worn", "blue"})
        (*looks.mutable_building_datas())["sofa"].add_new_styles()->set_state(state);
    taskProtoHome::Task task;
    task.add_costs()->set_costnum(3);
    task.add_icons()->set_name("sofa.png");
    map_res_download_proto::MapResDownloadConfig downloads;
    (*downloads.mutable_area_infos())["garage"].add_zips("cars");
    (*downloads.mutable_zip_infos())["cars"].set_url("https://plumvale.example/cars.zip");

    std::vector<engine::Bytes> samples;
    for (const std::string& bytes :
         {looks.SerializeAsString(), task.SerializeAsString(), downloads.SerializeAsString()})
        samples.emplace_back(bytes.begin(), bytes.end());
    return samples;
}

void readHome(engine::ByteSpan bytes) {
    theEngine();
    for (const char* file : {"building_data_config.pb", "map_res_download_config.pb"})
        fastFolder().write(std::string("home/") + file, engine::asText(bytes));
    // The search paths belong to the shared engine. Without putting them back, each call would add
    // the folder again and later readers could find these files.
    const auto paths = engine::files().getSearchPaths();
    engine::files().addSearchPath(fastFolder() / "home", true);
    (void)building::BuildingObjectParser().createBuildingObjectInfo("sofa").indexOfState("blue");
    (void)bworld::MapResDownloadCfgParser().getMapResDownloadCfg()->getAreaDownloadInfo("garage");
    engine::files().setSearchPaths(paths);

    building::TaskItem().parseCustomData(std::string(engine::asText(bytes)));
    building::TaskSubItem().parseCustomData(std::string(engine::asText(bytes)));
}
